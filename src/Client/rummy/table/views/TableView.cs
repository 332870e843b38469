using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The root of a table scene. It holds the screen's parts, and resets them for a new round or a rematch.</summary>
[Element]
public sealed partial class TableView : Component
{
    private readonly TableStateListener states;

    /// <summary>The deal that waits for the last round's cards to leave the table.</summary>
    private Engine.Timer? pendingDeal;

    public TableView() => states = new(OnTableEnterState);

    /// <summary>Null while no table is on screen.</summary>
    public static TableView? Instance => Singles.Find<TableView>();

    /// <summary>Raised when the cards are to leave the table with an animation, which has <see cref="ClearingSeconds"/>.</summary>
    public event Action? OnClearCards;

    /// <summary>Raised whenever the cards are taken off the table.</summary>
    public event Action? OnCardsFolded;

    public HeaderView HeaderView { get; set; } = null!;

    public BaseTableContentsView TableContentsView { get; set; } = null!;

    /// <summary>Gin has none.</summary>
    public LoserCardView? LoserCardView { get; set; }

    public Text GameIdText { get; set; } = null!;

    /// <summary>The side panels that a light refresh snaps back to their start.</summary>
    public List<PanelSlider> PanelSliders { get; } = [];

    /// <summary>Seconds from <see cref="OnClearCards"/> until the table is clear for the next deal.</summary>
    public double ClearingSeconds { get; set; } = .6;

    private static RummyModelManager Store => RummyModelManager.Instance;

    private static RummyTable Table => Store.GetTable() ?? throw new InvalidOperationException("The table screen is to be filled, but the model has no table.");

    private BaseTableAnimationView AnimationView => Part<BaseTableAnimationView>();

    private BaseHandView HandView => Part<BaseHandView>();

    /// <summary>Null at the tile table, which deals without one.</summary>
    public ShuffleView? GetShuffleView() => Node.GetBelow<ShuffleView>();

    /// <summary>Prepares the screen for a new round, or with <paramref name="refreshEverything"/> for a new match.</summary>
    public void ResetTable(bool refreshEverything)
    {
        OverlayEndRound.Instance?.Abandon();
        PopupManager.Instance.HidePopup();
        ShowMatch(refreshEverything);
        HandView.TopSortingOrder();
    }

    /// <param name="withAnimation">The last round still lies on the table. In Gin the next deal starts when it has gone.</param>
    public void ResetCards(bool withAnimation)
    {
        pendingDeal?.Cancel();
        if (withAnimation)
            Host.Raise(OnClearCards);
        Host.Raise(OnCardsFolded);
        HandView.ClearHand(true);
        Part<PickFromDiscardButtonView>().ClearDiscardPile();
        if (withAnimation && Store.GetCurrGameType() == GameType.Gin)
            pendingDeal = Delay(ClearingSeconds, DealOnClearedTable, Clock.Real);
    }

    public void ResetMeldArea() => AnimationView.ResetMeldArea();

    public void HideUIElements() => TableContentsView.HideUIElements();

    /// <summary>Undoes the zoom of a round's end.</summary>
    public void ResetTableScale() => Node.Get<Animator>()!.SetTrigger("TableToNormal");

    public void StartDealFlow()
    {
        LoggerController.Write("StartDealFlow", LoggerController.Module.Game);
        GetShuffleView()?.HideDeckGraphics();
        RealDealFlow();
    }

    public void RealDealFlow()
    {
        LoggerController.Write("RealDealFlow", LoggerController.Module.Game);
        pendingDeal?.Cancel();
        HandView.InitDeal();
    }

    /// <summary>Binds the screen to the table model of a rematch.</summary>
    public void RematchRefresh()
    {
        StopListeningToTable();
        states.Listen(Store.GetTable());
        SaveOldXpForLevelUp();
        TableContentsView.RematchRefresh();
        ChatController.Instance?.EnableChatControls();
        HeaderView.RematchRefresh();
    }

    public void StopListeningToTable()
    {
        states.Stop();
        TableContentsView.StopListeningToTableEvents();
    }

    /// <summary>Remembers where the player stands, so that the experience bar can fill from there after the match.</summary>
    public static void SaveOldXpForLevelUp()
    {
        if (Store.GetUser() is not { } user)
            return;
        var lobby = LobbyController.Instance;
        lobby.OldLevel = user.GetLevel();
        lobby.OldThreshold = user.GetLevelTotalXP();
        lobby.OldXP = user.GetXPInLevel();
    }

    // While one table replaces another both exist for a moment, and the new one must take over.
    protected override void OnCreated() => Singles.Newest(this);

    protected override void OnStarted()
    {
        SaveOldXpForLevelUp();
        states.Listen(Store.GetTable());
    }

    protected override void OnDestroyed() => states.Stop();

    private T Part<T>() where T : class => Node.GetBelow<T>() ?? throw new InvalidOperationException($"The table screen {Node} has no {typeof(T).Name}.");

    private void ShowMatch(bool refreshEverything)
    {
        HeaderView.UpdateMatchInfo(refreshEverything);
        GameIdText.Content = "Game ID: " + Store.GetActiveMatch()?.Game_id;
        TableContentsView.SetUpTable(refreshEverything);
    }

    private void DealOnClearedTable()
    {
        // The match may have ended meanwhile.
        if (Store.GetTable()?.State != RummyGameState.Deal)
            return;
        ResetTableScale();
        StartDealFlow();
    }

    private void OnTableEnterState(RummyGameState state)
    {
        if (state is not (RummyGameState.Deal or RummyGameState.EndRound or RummyGameState.EndGame))
            return;
        var isDeal = state == RummyGameState.Deal;
        if (!isDeal)
            HeaderView.CloseMenuIfOpen();
        if (state == RummyGameState.EndGame)
            TableBannerView.Instance?.EndGame();
        TableContentsView.ShowGameRules(isDeal);
        TableContentsView.ShowOrHideKavrelsStatus(isDeal);
    }
}
