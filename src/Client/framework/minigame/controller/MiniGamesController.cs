using Engine;
using Velmora.Bits.RemoteAssetManager;
using Velmora.Bits.SharedAssets;
using Velmora.Bits.VelmoraRestNetworking;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame;

/// <summary>
/// Drives the mini-game: sends what the player does in the screens, applies the replies to the <see cref="MiniGameModel"/>, and
/// opens and closes the screen. It reaches the game only through the adapters.
/// </summary>
public sealed partial class MiniGamesController
{
    public const string EXPIRATION_MESSAGE = "Oh no! Looks like it's already ended.\nPlease try again later...";

    private const string FailureMessage = "Something went wrong. Please try again.";

    private static readonly PerHost<MiniGamesController?> instance = new();

    private readonly Host host = Host.Current;
    private readonly VelmoraRemoteAssetManager _remoteAssetManager = new();
    private VelmoraRestClient? restClient;
    private IMiniGameComm comms = null!;
    private int progressRequests;

    private MiniGamesController(
        IGeneralGameAdapter general, IPopupGameAdapter popups, IIMSGameAdapter ims, ISoundsGameAdapter sounds, IContentContainerGameAdapter containers,
        ICommsGameAdapter communication, IGoodsGameAdapter goods)
    {
        GeneralGameAdapter = general;
        PopupGameAdapter = popups;
        ImsGameAdapter = ims;
        SoundsGameAdapter = sounds;
        ContentContainerGameAdapter = containers;
        CommsGameAdapter = communication;
        GoodsGameAdapter = goods;
    }

    public static MiniGamesController Instance => instance.Value
        ?? throw new InvalidOperationException($"{nameof(Initialize)} has not made the mini-game's controller yet.");

    public static bool IsInitialized => instance.Value != null;

    /// <summary>True while a move is on its way.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>True also while the progress is asked for, which shows how the game goes on after a move.</summary>
    public bool IsAwaitingAnswer => IsPlaying || progressRequests > 0;

    public IMiniGameComm Comms => comms;
    public IGeneralGameAdapter GeneralGameAdapter { get; }
    public IPopupGameAdapter PopupGameAdapter { get; }
    public IIMSGameAdapter ImsGameAdapter { get; }
    public ISoundsGameAdapter SoundsGameAdapter { get; }
    public IContentContainerGameAdapter ContentContainerGameAdapter { get; }
    public ICommsGameAdapter CommsGameAdapter { get; }
    public IGoodsGameAdapter GoodsGameAdapter { get; }

    private static MiniGameModel Model => MiniGameModel.Instance;

    public static void Initialize(GameAdapter gameAdapter, bool useSocket, string miniGameHost, string? loginHost) =>
        Initialize(gameAdapter, gameAdapter, gameAdapter, gameAdapter, gameAdapter, gameAdapter, gameAdapter, useSocket, miniGameHost, loginHost);

    public static void Initialize(
        IGeneralGameAdapter general, IPopupGameAdapter popups, IIMSGameAdapter ims, ISoundsGameAdapter sounds, IContentContainerGameAdapter containers,
        ICommsGameAdapter communication, IGoodsGameAdapter goods, bool useSocket, string miniGameHost, string? loginHost)
    {
        instance.Value = new(general, popups, ims, sounds, containers, communication, goods);
        BuildComms(useSocket, miniGameHost, loginHost);
    }

    public static void BuildComms(bool useSocket, string miniGameHost, string? loginHost)
    {
        var controller = Instance;
        controller.restClient = loginHost == null ? null : new(loginHost);
        controller.comms = useSocket ? new MiniGameSocketImpl() : new MiniGameRestImpl(miniGameHost);
        VelmoraRestClient.LoginToken = controller.GeneralGameAdapter.GetLoginToken();
    }

    /// <summary>Takes over the addresses, which can change with the environment. A game that is open goes on.</summary>
    public void Renew(string miniGameHost, string loginHost)
    {
        restClient?.SetURL(loginHost);
        (comms as MiniGameRestImpl)?.RestClient.SetURL(miniGameHost);
    }

    public bool HasActiveMiniGame(PlanType plan) => Model.ActivePlan != null;

    /// <summary>The mini-game has no inventory screen of its own.</summary>
    public Node? GetInventory() => null;

    public Task<bool> SendMiniGameGetActivePlansCommand() => comms.GetActivePlans();

    /// <summary>Completes at once; the answer comes later.</summary>
    /// <param name="openPopup">Opens the game when the progress has come.</param>
    public Task SendMiniGameGetUserPlanProgressCommand(PlanType planType, bool openPopup, VelmoraPopupAddMode popupAddMode)
    {
        // A request that only refreshes must not take back the wish of an earlier one.
        if (openPopup)
            (_openMiniGamePopup, _popupAddMode) = (true, popupAddMode);
        AskForProgress(planType, openPopup);
        return Task.CompletedTask;
    }

    public void SendUserAction(PlanType planType, UserAction action) => Play(planType, action);

    public void SendAwardGems(int gemsAmount) => comms.AwardGemsCheat(Model.Plan, gemsAmount);

    /// <summary>Tickets always belong to the plan that costs them.</summary>
    public void SendAwardTickets(int ticketsNumber) => comms.AwardTicketsCheat(PlanType.Ticket, ticketsNumber);

    public void SendSkipTiers(int tierId) => comms.SkipTiersCheat(Model.Plan, tierId);

    public void SendSkipStages(int stageId) => comms.SkipStagesCheat(Model.Plan, stageId);

    public void SendPurgeUserPlan() => comms.PurgeUserPlanCheat(Model.Plan);

    /// <summary>The socket's answer to the question for plans.</summary>
    public void OnPlansMessageReceived(int? plan) => Model.ActivePlan = plan;

    private async void AskForProgress(PlanType planType, bool openPopup)
    {
        if (openPopup && IsExpired())
        {
            // The next plan may have begun.
            await comms.GetActivePlans();
            planType = Model.Plan;
        }
        progressRequests++;
        var hasCome = planType != PlanType.None && await comms.GetUserPlanProgress(planType);
        progressRequests--;
        // Whoever has gone on to something else meanwhile needn't hear of it.
        if (!hasCome && openPopup && _openMiniGamePopup)
            GiveUp();
    }

    /// <summary>
    /// Sends a move. Without its reply nobody knows what the server has done, and the screen waits: so it reads the progress, and
    /// closes if that fails too. Until then no other move is made: the player can't know what it would mean, and a late reply would set it back.
    /// </summary>
    private async void Play(PlanType planType, UserAction action)
    {
        if (IsPlaying)
            return;
        IsPlaying = true;
        if (action == UserAction.COLLECT)
            collect = (Model.TierGoods, Model.PlanId, GeneralGameAdapter.GetLoginToken());
        try
        {
            if (await comms.UserPlay(planType, action) || await comms.GetUserPlanProgress(planType))
                return;
            if (MiniGamePopupRef != null)
                GiveUp();
        }
        finally
        {
            IsPlaying = false;
        }
        await FetchPaidPrizes(planType);
    }

    /// <summary>The server may have paid a collect whose reply was lost, and then the progress tells. Whoever opens the game again asks for it himself.</summary>
    private async Task FetchPaidPrizes(PlanType planType)
    {
        for (var failures = 1; IsOwed(); failures++)
        {
            await Ticker.instance.Until(Wait.Seconds(GrowingPause.After(failures), Clock.Real));
            if (IsOwed() && await comms.GetUserPlanProgress(planType))
                return;
        }

        bool IsOwed() => collect is { } sent && sent.Login == GeneralGameAdapter.GetLoginToken() && Model.ActivePlan != null && MiniGamePopupRef == null;
    }
}
