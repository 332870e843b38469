using System.Numerics;
using cardGames.views;
using common;
using common.models;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.models;
using static rummy.models.RummyGameState;

namespace rummy.views;

/// <summary>The panel of one seat: face, name, points and the state of the connection. A tap opens the player's profile.</summary>
[Element]
public sealed partial class PlayerView : Component, IClick
{
    /// <summary>The order of the turn's ring at the tables where it has one of its own. The mark of a weak connection lies above it.</summary>
    private const int RingOrder = 11;

    public bool AmIClient;

    public MAvatarView mAvatarView = null!;

    /// <summary>The face of the scripted opponent of a player's first matches.</summary>
    public Node jokerAvater = null!;
    public Text playerName = null!;
    public Text currPoints = null!;
    public Node wifiIcon = null!;
    public Node disconnectedText = null!;
    public Node autoPlayText = null!;

    /// <summary>Swells for a moment when the points go up.</summary>
    public Node? turnIndicator;

    /// <summary>Gin's deadwood or Contract's meld value. Only the player's own panel has it.</summary>
    public Text? deadwoodValue;

    private readonly TableStateListener states;
    private RummyTable? table;
    private GameController? game;
    private MeldManager? melds;
    private Vector2 defaultPosition;
    private int prevScore;

    public PlayerView() => states = new(ReactToTableEnterState);

    /// <summary>Null until the table is set up.</summary>
    public RummyPlayer? Player { get; private set; }

    /// <summary>Refuses the tap that opens the profile, while it returns false.</summary>
    public Func<bool>? ExternalAllowToClick { get; set; }

    private static RummyModelManager Store => RummyModelManager.Instance;

    /// <param name="refreshMAvatar">Also shows the face and the name anew.</param>
    public void SetPlayer(RummyPlayer player, bool refreshMAvatar)
    {
        StopListeningToPlayer();
        Player = player;
        var isScripted = IsScriptedSeat() && GameController.IsJokersTable(table);
        ShowJokerFace(isScripted);
        if (isScripted)
            player.OverrideName("Joker");
        if (refreshMAvatar)
        {
            SetAvatar(player.GetNewAvatarModel());
            SetName(AmIClient && Store.GetUser()!.IsNeverPlayedInThisApp() ? "You" : player.GetName());
        }
        ShowPoints(player.Score);
        prevScore = player.Score;
        ListenToPlayer();
        UpdateState(player.PlayerState);
        OppoHandCardsInfo.Instance?.Show(false);
        SetUpDecksButton();
    }

    public void SetAvatar(MAvatarModel? avatarModel) => mAvatarView.SetAvatarModel(avatarModel);

    public void SetName(string name) => playerName.WriteName(name);

    public void UpdateState(PlayerState playerState)
    {
        // A computer opponent looks like anybody else.
        if (playerState is PlayerState.Bot or PlayerState.Computer)
            return;
        playerName.Node.Active = playerState is PlayerState.Connected or PlayerState.Connection_Problems;
        wifiIcon.Active = playerState == PlayerState.Connection_Problems;
        disconnectedText.Active = playerState == PlayerState.Auto_Play_Disconnect;
        autoPlayText.Active = playerState is PlayerState.Auto_Play_Resign or PlayerState.AFK;
    }

    /// <summary>In Gin the value stands over the round's limit for a knock: "7/10", or "7/Gin" where only Gin ends a round.</summary>
    public void UpdateDeadwoodDisplay(int currentDeadwoodValue)
    {
        var limit = Store.GetCurrGameType() == GameType.Gin ? Store.GetTable()?.MaximumDeadwood : null;
        deadwoodValue?.Content = limit switch
        {
            null => $"{currentDeadwoodValue}",
            0 => $"{currentDeadwoodValue}/Gin",
            _ => $"{currentDeadwoodValue}/{limit}",
        };
    }

    public void UpdatePoints()
    {
        if (Player == null)
            return;
        UpdatePoints(Player.Score);
        prevScore = Player.Score;
    }

    public void UpdatePoints(int points)
    {
        ShowPoints(points);
        if (prevScore < points)
            turnIndicator?.PunchScale(.2f, .25);
    }

    public void ShowProfile()
    {
        if (Player == null || decksButton is { IsMenuOpen: true } || table?.State is Initial or Deal or EndRound or EndGame)
            return;
        if (!RummyPopupManager.IsHandArrangementAllowed() || ExternalAllowToClick?.Invoke() == false)
            return;
        if (AmIClient)
            RummyPopupManager.Instance.ShowPlayerProfile(AddMode.ShowAndRemove, editable: false);
        else
            RummyPopupManager.Instance.ShowOpponentProfile(Player.User!);
    }

    /// <summary>Takes the current table, after a reconnect.</summary>
    public void Refresh()
    {
        StartListeningToTableStateChange();
        if (table != null)
            ReactToTableEnterState(table.State);
        prevScore = Player?.Score ?? 0;
    }

    public void RematchRefresh()
    {
        StopListeningToTableStateChange();
        StartListeningToTableStateChange();
        ResetSortingLayer();
        if (IsScriptedSeat() && OverlaysManager.Instance.IsOverlayShown)
            ShowJokerFace(true);
    }

    public void StartListeningToTableStateChange()
    {
        table = Store.GetTable();
        states.Listen(table);
        if (!AmIClient || melds != null)
            return;
        melds = Node.GetAbove<TableView>()?.Node.GetBelow<MeldManager>();
        melds?.OnPlayersMeldsInit += UpdateSortingLayer;
    }

    public void StopListeningToTableStateChange()
    {
        states.Stop();
        melds?.OnPlayersMeldsInit -= UpdateSortingLayer;
        melds = null;
    }

    /// <summary>Draws the panel in that order, so that it stays above the melds that are laid out beside it.</summary>
    public void UpdateSortingLayer(int sortingLayer)
    {
        Node.GetOrAdd<Canvas>().Order = sortingLayer;
        wifiIcon.GetOrAdd<Canvas>().Order = Math.Max(sortingLayer, RingOrder) + 1;
    }

    public void ResetSortingLayer() => UpdateSortingLayer(0);

    /// <summary>Undoes what the end of a round has done to the panel.</summary>
    public void ResetPlace()
    {
        Node.Position = defaultPosition;
        Node.Scale = Vector2.One;
        ResetSortingLayer();
    }

    void IClick.OnPointerClick(PointerEvent e) => RummyPopupManager.WhenHandIsFree(ShowProfile);

    protected override void OnCreated()
    {
        defaultPosition = Node.Position;
        ResetSortingLayer();
    }

    protected override void OnEnabled()
    {
        game = GameController.Instance;
        if (AmIClient)
            game.OnHandSorted += UpdateDeadwoodDisplay;
        game.OnScoresUpdated += UpdatePoints;
        ListenToPlayer();
        StartListeningToTableStateChange();
    }

    protected override void OnDisabled()
    {
        game?.OnHandSorted -= UpdateDeadwoodDisplay;
        game?.OnScoresUpdated -= UpdatePoints;
        StopListeningToPlayer();
        StopListeningToTableStateChange();
    }

    private void ListenToPlayer()
    {
        Player?.OnStatusChanged += UpdateState;
        Player?.OnChatter += ShowChatter;
    }

    private void StopListeningToPlayer()
    {
        Player?.OnStatusChanged -= UpdateState;
        Player?.OnChatter -= ShowChatter;
    }

    private void ShowPoints(int points) => currPoints.Content = $"{points} Pt.";

    private bool IsScriptedSeat() => Player?.GetTablePos() == 1 && GameController.Instance.IsJokersGame;

    private void ShowJokerFace(bool show)
    {
        jokerAvater.Active = show;
        mAvatarView.Node.GetOrAdd<Group>().Opacity = show ? 0 : 1;
    }

    private void ReactToTableEnterState(RummyGameState state)
    {
        if (state == Deal)
            ResetSortingLayer();
        else if (state is PlayerPass or PlayerTurnDraw or PlayerTurnDiscard)
            InvokingUtils.InvokeNextFrame(OfferDecksTooltip, this); // A lesson may open in the same state.
        else if (state is EndRound or EndGame)
            decksButton?.Button_CloseMenu();
    }
}
