using common.collectibles;
using Engine;

namespace cardGames.collectibles.views;

/// <summary>Leads through the player's first album, step by step.</summary>
[Element]
public sealed class CollectiblesFTUE : Component
{
    private CollectiblesView collectiblesView = null!;
    private int currStep;

    /// <summary>One after another is shown.</summary>
    public Node[] stages = [];
    public Text? numOfTotalPacks;
    public Text? numOfSingleKavrelPacks;

    public void PlayNextStep()
    {
        stages[currStep].Active = false;
        currStep++;
        if (currStep < stages.Length)
            stages[currStep].Active = true;
        else
            Node.Active = false;
    }

    /// <summary>Ends the first steps on the album's page.</summary>
    public void AutoGoBackToAlbumView()
    {
        collectiblesView.packsView.OnOpeningPackCompleted = null;
        collectiblesView.packsView.InDistributionSequence = false;
        collectiblesView.ClosePacksView();
        Node.Active = false;
    }

    protected override void OnCreated()
    {
        foreach (var stage in stages)
            stage.Active = false;
    }

    protected override void OnStarted()
    {
        collectiblesView = Node.GetAbove<CollectiblesView>()!;
        stages[currStep].Active = true;
        var album = collectiblesView.Controller?.GetCurrentAlbum();
        var single = album?.packs.Count(pack => pack is { isJoker: false, maxRarity: 1 }) ?? 0;
        numOfTotalPacks?.Content = $"{album?.numberOfPacks}";
        numOfSingleKavrelPacks?.Content = $"{single}";
        if (single > 0)
            return;
        common.LoggerController.Error("FTUE started with 0 single kavrels!\nSomething is wrong!");
        Node.Active = false;
    }
}

/// <summary>A step that a tap ends, once its clip allows it.</summary>
[Element]
public sealed class CollectiblesInfoFTUE : Component
{
    private bool canMoveToNextStep;

    public void AllowToProceed() => canMoveToNextStep = true;

    public void OverlayClicked()
    {
        if (canMoveToNextStep)
            Node.GetAbove<CollectiblesFTUE>()!.PlayNextStep();
    }
}

/// <summary>The step in which the player opens a pack: a copy lies over the real one, which is below the shade.</summary>
[Element]
public sealed class CollectiblesOpenPackFTUE : Component
{
    public CollectiblesPackItemView packToOpen = null!;
    public Node fakePack = null!;

    public void OpenPackClicked()
    {
        packToOpen.OnClick();
        Node.GetAbove<CollectiblesFTUE>()!.PlayNextStep();
    }

    protected override void OnStarted() => Node.GetAbove<CollectiblesView>()!.OpenPacksView();

    protected override void OnLateUpdate() => fakePack.CanvasPosition = packToOpen.Node.ToCanvas(packToOpen.Node.Size / 2);
}
