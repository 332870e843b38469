using System.Collections;
using cardGames.views;
using common;
using common.comm;
using common.models;
using common.utils;
using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.utils;

namespace rummy.views;

/// <summary>
/// Shown from the choice of a table until its scene loads. Once the opponent is found, the deal waits in the Game queue;
/// the end of this popup's exit clip releases it.
/// </summary>
public sealed partial class SearchingForPlayerPopup : PopupBase
{
    private const int OpponentSeat = 1;
    private const double FadeInSeconds = .2;

    /// <summary>In real time. Felt and rim are as large as the window, and may still be drawn.</summary>
    private const double LongestWaitForPictures = 1;

    public Text clientName = null!;
    public Text clientLevel = null!;
    public MAvatarView clientAvatar = null!;
    public Text opponentName = null!;

    /// <summary>The seconds searched so far, and then the opponent's level.</summary>
    public Text opponentNote = null!;
    public MAvatarView oppoAvatar = null!;

    /// <summary>Nobody sees it: it only loads what <see cref="oppoAvatar"/> will probably show.</summary>
    public MAvatarView expectedAvatar = null!;

    public Node terms = null!;
    public Text rules = null!;
    public Text buyIn = null!;
    public Text costOfDefeat = null!;

    /// <summary>A coin, or the voucher that pays in its place.</summary>
    public Picture payment = null!;
    public Node cancelButton = null!;

    /// <summary>The pictures between the two players: first with their backs, then open. A game of tiles shows <see cref="tiles"/> instead.</summary>
    public List<Node> cards = [];
    public List<Node> tiles = [];
    public Text dealingNote = null!;

    /// <summary>Lets the opponent of a player's first Gin games keep his own name.</summary>
    public bool ftueNewKillSwitch;

    /// <summary>True while this popup is on screen and its clips run, so that it will come to its exit.</summary>
    public bool IsPlaying => m_manager?.GetOpenPopup == this && !IsClosing && Node.IsActive && Animator.Current is { IsRunning: true };

    /// <summary>True from when the popup covers the screen.</summary>
    public bool HasOpened { get; private set; }

    public bool HasReleasedDeal { get; private set; }

    private Animator Animator => Node.Get<Animator>()!;

    private static RummyModelManager Store => RummyModelManager.Instance;

    private static RummyUser Player => (RummyUser)Store.GetUser()!;

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    public override void Show(PopupManager manager)
    {
        LobbyController.Instance.RefreshEventViews();
        Sounds.PlayMatchmakingSearchLoop();
        base.Show(manager);
        clientName.WriteName(Player.Nickname);
        clientLevel.Content = $"Level {Player.GetLevel()}";
        clientAvatar.SetAvatarModel(Player.GetMAvatar());
        ShowFTUE();
        StartWatching();
    }

    /// <summary>The popup fills the screen, so it fades in without growing.</summary>
    public override void PlayOpenAnimation()
    {
        Group.Opacity = 0;
        Run(FadeIn());
    }

    /// <summary>Its own ground is dark enough.</summary>
    public override float GetBGDarkness() => 0;

    public override void OnEnterAnimDone()
    {
        HasOpened = true;
        base.OnEnterAnimDone();
    }

    /// <summary>Says what is played and for how much; null leaves that out.</summary>
    public void ShowTerms(RummySitAndGoMatch? match)
    {
        terms.Active = match != null;
        if (match == null)
            return;
        var isOfTiles = match.GameType == GameType.Tessora;
        cards.Each(piece => piece.Active = !isOfTiles);
        tiles.Each(piece => piece.Active = isOfTiles);
        dealingNote.Content = isOfTiles ? "The tiles are being dealt" : "The cards are being dealt";
        var length = match switch
        {
            { WinType: WinType.Rounds, NumOfRounds: > 1 } => $"{match.NumOfRounds} rounds",
            { WinType: WinType.Rounds } or { Target: <= 1 } => "one round",
            _ => $"first to {match.Target}",
        };
        rules.Content = $"{MatchLook.TitleOf(match)}, {length}";
        buyIn.Content = FormatUtils.FormatBuyIn(match.Buy_in);
        var paysByVoucher = RummyVoucherController.Instance.GetVouchersByRummyMatch(match) != null;
        payment.Art = paysByVoucher ? "icon-voucher" : "icon-coin";
        costOfDefeat.Content = MatchCost.WriteDefeat(match, paysByVoucher) is { } cost ? char.ToUpperInvariant(cost[0]) + cost[1..] : "";
    }

    /// <summary>Has the face of the computer's player ready when he is found, also on a first start, which has drawn no face yet.</summary>
    /// <param name="bot">His block in the request for a seat.</param>
    public void LoadComputerOpponent(CompositeParam bot) => expectedAvatar.SetAvatarModel(MultiPlayerUtils.ReadAvatar(bot.GetString(1), isBot: true, bot.GetInt(2)));

    /// <summary>A player's very first search can't be cancelled.</summary>
    public void ShowFTUE()
    {
        if (Player.GetOtherGameGamesPlayed() > GameController.NO_FTUE_START_THRESHOLD || !Player.IsNeverPlayedInThisApp())
            return;
        var isSwitchedOff = MultiAppManager.GetApp() switch
        {
            MultiAppManager.App.Kavrels => LocalDataController.instance.GetSettingAsBool("FtueKillSwitch", false),
            MultiAppManager.App.Brisko => LocalDataController.instance.GetSettingAsBool("FtueKillSwitchV9A", false),
            _ => false,
        };
        if (isSwitchedOff)
            return;
        cancelButton.Active = false;
        clientName.Content = "You";
    }

    public void UpdateOppoAvatar()
    {
        var table = Store.GetTable()!;
        var opponent = table.GetPlayer(OpponentSeat)!;
        var avatar = opponent.GetNewAvatarModel();
        if (avatar != null && PlaysAgainstJoker(table))
            avatar.NickName = "Joker";
        ShowOpponent(avatar, opponent.User?.GetLevel());
    }

    public void ShowOpponent(MAvatarModel? avatar, int? level)
    {
        Animator.SetTrigger("Found");
        Sounds.PlayMatchmakingOpponentFound();
        Sounds.StopMatchmakingSearchLoop();
        oppoAvatar.SetAvatarModel(avatar);
        opponentName.WriteName(avatar?.NickName);
        opponentNote.Content = level == null ? "" : $"Level {level}";
        cancelButton.Active = false;
        AllowTimeForDeal();
    }

    public void ChangeSearchingPlayerToLoading() => Animator.SetTrigger("Started");

    public void CancelSearching()
    {
        if (IsClosing)
            return;
        Sounds.PlayCancelButton();
        Sounds.StopMatchmakingSearchLoop();
        LoggerController.Write("Searching for players canceled");
        GameController.Instance.CancelMatch();
    }

    public override void OnBackButtonClicked()
    {
        if (cancelButton.IsActive)
            CancelSearching();
    }

    /// <summary>Called by the clip that shows the opponent, at its end.</summary>
    public void AnimationDone()
    {
        Run(WaitForStart());
        KillParticles();
    }

    /// <summary>Called by the exit clip, at its end.</summary>
    public void ExitToLoadDone()
    {
        StopWatching();
        // Without a transition nothing was held for this popup: the queue then belongs to the deal.
        if (HasReleasedDeal || !AsyncSceneLoader.UsesTransition)
            return;
        HasReleasedDeal = true;
        Server.Commands_manager.EnableCommandsQueue(CommandsManager.QueueTypes.Game, nameof(ExitToLoadDone));
    }

    public override void Close()
    {
        EndSearch();
        base.Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Singles.Newest(this);
    }

    // A change of scene destroys the popup without closing it.
    protected override void OnDestroyed() => EndSearch();

    private void EndSearch()
    {
        if (isWatching)
            Singles.Find<RummySoundsController>()?.StopMatchmakingSearchLoop();
        StopWatching();
    }

    private bool PlaysAgainstJoker(RummyTable table) => GameController.IsJokersTable(table)
        && Player.GetGamesPlayed().GinGamesPlayed <= 1
        && GameController.Instance.HasNewLessons
        && !ftueNewKillSwitch;

    private void KillParticles() => Node.AllBelow<Particles>().Each(particles => particles.Stop());

    private IEnumerator FadeIn()
    {
        var latest = Host.Time.Real + LongestWaitForPictures;
        yield return Wait.While(() => clientAvatar.IsLoading && Host.Time.Real < latest);
        // Nobody draws what is still hidden, so no frame would ask for them.
        Node.AllBelow<Picture>(onlyActive: true).Each(picture => picture.Load());
        yield return Host.Pictures.Completion(LongestWaitForPictures);
        Group.FadeTo(1, FadeInSeconds).Then(OnEnterAnimDone);
    }

    private IEnumerator WaitForStart()
    {
        yield return Wait.Until(() => Server.Commands_manager.GetNumberOfEnqueuedCommandsInQueue(CommandsManager.QueueTypes.Game) > 0);
        ChangeSearchingPlayerToLoading();
    }
}
