using cardGames.models;
using cardGames.topicals.models;
using common;
using common.models;
using Velmora.Bits;

namespace cardGames;

/// <summary>Runs the timed events.</summary>
public sealed class NewTopicalsController : SingletonBehaviour<NewTopicalsController>
{
    /// <summary>False while a prize is being claimed and its animation runs.</summary>
    public bool isCollectAnimationOver = true;

    /// <summary>True from a claim until the player has collected its prize.</summary>
    public bool isCurrentlyCollecting;

    /// <summary>The points that the running match has brought.</summary>
    public List<TopicalAward> topicalInGameAwardsList { get; } = [];

    /// <summary>The chest that the event's bar reaches next. The bar writes it.</summary>
    public ProgressBarCheckpoint? _upcomingProgressBarCheckpoint;

    public bool IsActive => NotBuilt.YetReturns(false);

    /// <summary>True from the level at which timed events begin.</summary>
    public bool IsTopicalRequirementsFilled() => NotBuilt.YetReturns(false);

    public void NewRoundStarted(bool newGame, bool missionsPresent) => NotBuilt.Yet();

    public TopicalDefilteredData? GetActiveLobbyTableDataForMatch(Match match) => NotBuilt.YetReturns<TopicalDefilteredData?>(null);

    /// <returns>The name of the art; null until it is loaded.</returns>
    public string? GetLoadedTopicalSprite(string name) => NotBuilt.YetReturns<string?>(null);

    public event Action<Topical?>? OnTopicalsDataReceived { add => NotBuilt.Yet(); remove { } }

    public event Action<TopicalModel?>? OnTopicalProgressUpdated { add => NotBuilt.Yet(); remove { } }

    public int MinTopicalLevel => LocalDataController.instance.GetSettingAsInt("MinTopicalLevel", 17);

    public TopicalModel? CurrentlyActiveTopical => NotBuilt.YetReturns<TopicalModel?>(null);

    public (long Points, long Target) GetCurrentRelativeProgression(bool relativeProgression) => NotBuilt.YetReturns((0L, 0L));

    public string GetCurrentProgressionText(bool formatted) => NotBuilt.YetReturns("");

    /// <returns>The art of the next chest; null until it is loaded.</returns>
    public string? GetCurrentChestSprite() => NotBuilt.YetReturns<string?>(null);

    public List<ProgressBarCheckpoint> GetCheckpointsWithState(ProgressBarCheckpointState state) => NotBuilt.YetReturns<List<ProgressBarCheckpoint>>([]);

    public void FooterButtonClicked() => NotBuilt.Yet();

    public void ShowTopicalPopup(AddMode addMode) => NotBuilt.Yet();

    /// <summary>Hearts have been credited, so the event is built anew.</summary>
    public void NewTopicalKeysReceived(IReadOnlyList<int> hearts) => InitializeTopical();

    /// <summary>Items have been credited, so the progress is read again from the server.</summary>
    public void ClaimTopicalItems(IReadOnlyList<TopicalItem> items) => UpdateTopicalProgress();

    public void InitializeTopical() => NotBuilt.Yet();

    public bool IsTopicalActiveOnTable => NotBuilt.YetReturns(false);

    public void UpdateTopicalProgress() => NotBuilt.Yet();

    public void InGameEventCompleted(TopicalAward award, int currentGameTotalTopicalReward) => NotBuilt.Yet();

    /// <summary>True while a rematch is being asked for.</summary>
    public bool RematchClickBlocker { get; set; }

    public void PlayEndGameAnimation(bool showOnlyOnMovingStage, bool emptyEndgameExtraData) => NotBuilt.Yet();

    public void OpenTopicalPopup(AddMode addMode) => NotBuilt.Yet();
}
