using cardGames;
using cardGames.topicals.models;
using common;
using Engine;

namespace rummy;

/// <summary>The bar of a timed event's popup, with its chests and the player's points.</summary>
[Element]
public sealed class RummyTopicalV2ProgressBar : Component
{
    private const string UseStaticPlacementProgressBarKey = "topical_static_progress_bar";
    private const string ProgressBarFillAnimationRateKey = "topical_progressbar_fill_duration";

    private GenericProgressBar? _progressBar;

    public ProgressBar sliderGameObject = null!;

    /// <summary>The chests by their ids; empty for the default ones.</summary>
    public List<RummyTopicalSpriteMap> chestMap = [];
    public Picture keyImage = null!;
    public Text scoreText = null!;

    private static NewTopicalsController Events => NewTopicalsController.instance;

    /// <summary>May run again, which replaces the chests.</summary>
    /// <param name="sprite">The art of the event's points.</param>
    public void InitializeProgressBar(TopicalModel model, string? sprite)
    {
        if (chestMap.Count == 0)
            chestMap = [.. Events.GetDefaultChests()];
        keyImage.Art = sprite ?? keyImage.Art;
        var bar = _progressBar ??= AddBar();
        // The bar takes its maximum from the last chest.
        bar.SetCheckpoints([.. model.TopicalProgressBarCheckpoints.Select(ToMarker)]);
        if (bar.Checkpoints.Count == 0)
            return;
        bar.InitSlider(0, model.TopicalPoints, (float)LocalDataController.instance.GetDouble(ProgressBarFillAnimationRateKey, .1));
        ShowScore();
        var next = Events.GetLastAndNextCheckpoints().Next;
        // Of two chests at the same points the bar knows one.
        if (next.IsInitialized)
            bar.Checkpoints.First(chest => chest.progressBarValue == next.Threshold).checkpointGo!.Get<RummyTopicalV2Chest>()?.ShowPrize();
    }

    protected override void OnEnabled() => Events.OnTopicalProgressUpdated += OnProgressUpdated;

    protected override void OnDisabled() => Singles.Find<NewTopicalsController>()?.OnTopicalProgressUpdated -= OnProgressUpdated;

    /// <summary>A collected chest changes what is reached next, and its prize may have brought points.</summary>
    private void OnProgressUpdated(TopicalModel topical)
    {
        if (topical.TopicalPoints > 0 && _progressBar is { Checkpoints.Count: > 0 } bar)
            bar.SetProgression(topical.TopicalPoints, GenericProgressBar.CalculationType.Relative, shouldUpdateSlider: true);
        ShowScore();
    }

    private GenericProgressBar AddBar()
    {
        var slider = sliderGameObject.Node;
        var bar = LocalDataController.instance.GetSettingAsBool(UseStaticPlacementProgressBarKey, true)
            ? slider.Add<StaticPlacementProgressBar>()
            : slider.Add<GenericProgressBar>();
        bar.onProgressionValueChanged += _ => ShowScore();
        return bar;
    }

    /// <summary>Before the free chest is collected there is nothing to reach.</summary>
    private void ShowScore() => scoreText.Content = Events.GetCurrentRelativeProgression(relativeProgression: false).Target == 0
        ? "FREE!"
        : Events.GetCurrentProgressionText(formatted: false);

    /// <summary>A chest without a picture takes that of the first kind.</summary>
    private ProgressBarCheckpoint ToMarker(TopicalProgressBarCheckpoint chest) => new()
    {
        progressBarValue = chest.Threshold,
        orderID = chest.OrderId,
        state = chest.GetParsedState,
        checkpointTemplate = (chestMap.Find(kind => kind.chestAssetId == $"{chest.ChestAssetId}") ?? chestMap[0]).chestGameObject,
    };
}
