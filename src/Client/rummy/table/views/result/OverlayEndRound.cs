using System.Globalization;
using cardGames.views;
using common;
using common.comm;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>Works out the score of a Gin round on screen. Its clip or a tap ends it; either way the match goes on exactly once.</summary>
public sealed class OverlayEndRound : OverlayPopupBase
{
    private const int Bonus = 25;

    public Text opPoints = null!;
    public Text clientPoints = null!;
    public Text totalPoints = null!;
    public Text difference = null!;
    public Text winnerName = null!;
    public Text clientName = null!;
    public Text opName = null!;
    public MAvatarView clientAvatar = null!;
    public MAvatarView opAvatar = null!;

    /// <summary>The two sides of the subtraction, with the minus sign between them.</summary>
    public Node clientSide = null!;
    public Node opSide = null!;

    /// <summary>Explains the undercut.</summary>
    public Node FTUE_undercut = null!;

    private int deadwoodGap;
    private bool releaseQueueAfterAnimEnds;
    private bool finishedAnimation;
    private bool hasShownScores;

    /// <summary>Null unless it is shown.</summary>
    public static OverlayEndRound? Instance => Singles.Find<OverlayEndRound>();

    public Action? OnEndRoundAnimationCompleted { get; set; }

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    private static RummyModelManager Store => RummyModelManager.Instance;

    private Animator animator => Node.Get<Animator>()!;

    /// <param name="releaseQueue">The overlay's end releases the Game queue.</param>
    public void Init(bool client_win, int clientDeadwood, int opDeadwood, bool isGin, bool isUndercut, bool releaseQueue)
    {
        releaseQueueAfterAnimEnds = releaseQueue;
        deadwoodGap = Math.Abs(clientDeadwood - opDeadwood);
        clientPoints.Content = Number(clientDeadwood);
        opPoints.Content = Number(opDeadwood);
        difference.Content = Number(deadwoodGap);
        ShowPlayers(client_win);
        BaseTableAnimationView.Instance?.MeldManager.ShowDeadwoodPoints(clientDeadwood, opDeadwood);
        if (Store.ActiveRummyMatch is { WinType: not WinType.Points } match && Store.GetTable()?.GetRoundNumber() == match.NumOfRounds)
            GinFTUERulesController.Instance?.MaxRounds();
        animator.SetTrigger((isGin, isUndercut) switch
        {
            (true, _) => "gin",
            (_, true) => "cut",
            _ => "normal",
        });
    }

    public override void Show(PopupManager manager)
    {
        // The table has been left meanwhile, or another popup has covered the overlay and so ended it.
        if (TableView.Instance == null || finishedAnimation)
            manager.HidePopup(this);
        else
            base.Show(manager);
    }

    public override float GetBGDarkness() => 0;

    public void PlayUndercutSound() => Sounds.PlayAdditionalPoints();

    public void PlayUndercutSoundGame4Pt1() => Sounds.PlayAdditionalPointsPt1();

    public void PlayUndercutSoundGame4Pt2() => Sounds.PlayAdditionalPointsPt2();

    public void SubtrackUndercuts() => totalPoints.Content = Number(deadwoodGap);

    public void AddBonus() => totalPoints.Content = Number(deadwoodGap + Bonus);

    public void AddScoreToWinner()
    {
        if (hasShownScores)
            return;
        hasShownScores = true;
        GameController.Instance.RaiseScoresUpdated();
    }

    public void SkipGameFourFreezeAnimation()
    {
        animator.SetTrigger("NextClick");
        FTUE_undercut.Active = false;
    }

    public void HideAndContinue()
    {
        Continue("end round - hide and continue", nameof(HideAndContinue));
        Leave();
    }

    /// <summary>Closes the overlay of a round that a deal or a refresh has overtaken. It releases nothing and calls nobody.</summary>
    public void Abandon()
    {
        releaseQueueAfterAnimEnds = false;
        OnEndRoundAnimationCompleted = null;
        HideAndContinue();
    }

    public override void Close()
    {
        // Closing comes first, as the completion may open or close popups itself.
        base.Close();
        Continue("end round animation interrupted", nameof(Close));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Singles.Newest(this);
    }

    private static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);

    private static void ShowPlayer(int seat, Text name, MAvatarView avatar)
    {
        if (Store.GetTable()?.GetPlayer(seat) is not { } player)
            return;
        name.WriteName(player.GetName());
        avatar.SetAvatarModel(player.GetNewAvatarModel());
    }

    private void ShowPlayers(bool clientWins)
    {
        ShowPlayer(GameController.CLIENT, clientName, clientAvatar);
        ShowPlayer(GameController.OPPONENT, opName, opAvatar);
        winnerName.Content = "for " + (clientWins ? clientName : opName).Content;
        // The loser has the larger count, and stands before the minus sign.
        if (!clientWins)
            (clientSide.X, opSide.X) = (opSide.X, clientSide.X);
    }

    private void Continue(string logLine, string caller)
    {
        if (finishedAnimation)
            return;
        finishedAnimation = true;
        Store.IS_KNOCK_ACTIVE = false;
        AddScoreToWinner();
        LoggerController.Write($"{logLine}. release: {releaseQueueAfterAnimEnds}");
        if (releaseQueueAfterAnimEnds)
            GameServerManager.Instance.Commands_manager.EnableCommandsQueue(CommandsManager.QueueTypes.Game, caller);
        Host.Raise(OnEndRoundAnimationCompleted);
    }
}
