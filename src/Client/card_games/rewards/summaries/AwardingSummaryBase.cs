using System.Numerics;
using cardGames.collectibles.controllers;
using cardGames.piggy.controllers;
using common;
using common.utils;
using Engine;
using rummy;
using rummy.views;

namespace cardGames.views;

/// <summary>In what the summaries of a game's own end screen differ from those that all card games share.</summary>
/// <param name="ProgressDelay">Seconds from the start of the experience comets until the bar fills.</param>
/// <param name="KnowsFeatures">False for a summary that has only packs, and heeds neither the piggy bank, a first game nor a pending rematch.</param>
public sealed record SummaryStyle(Func<long, string> FormatAmount, float ProgressDelay, bool KnowsFeatures)
{
    public static SummaryStyle Shared { get; } = new(amount => FormatUtils.FormatBuyIn(amount), ProgressDelay: 1.3f, KnowsFeatures: true);

    public static SummaryStyle Plain { get; } = new(FormatUtils.FormatBalance, ProgressDelay: 0, KnowsFeatures: false);
}

/// <summary>The phase that shows what a match has paid. It is filled while hidden, and stays on the screen afterwards.</summary>
[Element]
public abstract class AwardingSummaryBase : Component
{
    protected const double FadeTime = .2;

    private const double TimeToEnd = .5;
    private const int XpComets = 5;

    private MatchItems items = new([]);
    private bool canSkip;
    private bool hasExperience;
    private Action? done;

    public Node xpOrigin = null!;
    public Text xpPayout = null!;
    public ItemRewardsView itemRewards = null!;
    public float initialCometDelay = .5f;

    /// <summary>Raised when the play or a skip begins.</summary>
    public event Action? PhaseStarted;

    /// <summary>True if the payout flies to the coin box.</summary>
    public bool Won { get; private set; }

    protected virtual SummaryStyle Style => SummaryStyle.Shared;

    /// <summary>Also runs the summary's waits, since a hidden node has none.</summary>
    protected ModularEndGameOverlay EndGameOverlay => Node.GetAbove<ModularEndGameOverlay>()!;

    public void Play(Action done)
    {
        this.done = done;
        Host.Raise(PhaseStarted);
        canSkip = false;
        Node.Active = true;
        RummySoundsController.Instance.PlayEndGameKavrelsAwardingSummary(Won);
        OnPlay(Node.FadeTo(1, FadeTime));
    }

    /// <summary>Shows the summary half a second later. From the start of the play until the experience has arrived, the play does that by itself.</summary>
    public void Skip()
    {
        Host.Raise(PhaseStarted);
        if (!canSkip)
            return;
        EndGameOverlay.Delay(TimeToEnd, ShowEnd, Clock.Real);

        void ShowEnd()
        {
            Node.Active = true;
            Node.FadeTo(1, 0);
            Node.Get<Group>()!.Blocks = true;
            OnSkipped();
            itemRewards.Reveal();
        }
    }

    public void Button_ShowPackInventory()
    {
        var collectibles = CardGamesCollectiblesController.Instance;
        if (collectibles.Basecontroller.GetCurrentAlbum()?.isAlbumEnded() != false || (Style.KnowsFeatures && EndGameController.Instance.waitingForRematch))
            return;
        var opensWildCard = !Style.KnowsFeatures && items.Packs is [{ maxRarity: > CollectibleCardView.WildCardRarities }, ..];
        var page = opensWildCard ? CardGamesCollectiblesController.StartingPage.WildCard : CardGamesCollectiblesController.StartingPage.Inventory;
        collectibles.ShowAlbumPopup(AddMode.ShowAndRemove, page);
    }

    protected void Prepare(bool won, long experience)
    {
        Won = won;
        hasExperience = experience > 0;
        xpPayout.Content = Style.FormatAmount(experience);
        items = MatchItems.OfThisMatch();
        itemRewards.Prepare(Style.KnowsFeatures ? items : new(items.Packs));
        canSkip = true;
    }

    protected abstract void OnPlay(Tween fadeIn);

    /// <summary>Shows the figures on which the play would have ended.</summary>
    protected virtual void OnSkipped() { }

    protected void FlyXpComet()
    {
        var overlay = EndGameOverlay;
        overlay.FadeInHeader(true);
        if (!hasExperience || overlay.IsSkipping)
        {
            XpDone();
            return;
        }
        if (Style.KnowsFeatures)
            overlay.ExperiencePointsTooltip();
        ModularEndGameOverlay.ShowComets().FlyComets(CardGamesPopupManager.Instance.XPTrail, XpComets, xpOrigin, overlay.GetXpTarget(), initialCometDelay,
            CometsFlightDone: overlay.WhileShown(XpDone), path_points: new Vector2(-.6f, .4f));
        overlay.Delay(Style.ProgressDelay, () =>
        {
            // A skip has filled the bar already.
            if (!overlay.IsSkipping)
                overlay.ProgressView.StartProgressAnimation();
        });
    }

    private void XpDone()
    {
        canSkip = true;
        Node.Get<Group>()!.Blocks = true;
        EndGameOverlay.Delay(TimeToEnd, End, Clock.Real);
    }

    private void End()
    {
        // After a skip the header stays, and so does one that has only just come, because no experience flew there.
        if (hasExperience && !EndGameOverlay.IsSkipping && (!Style.KnowsFeatures || !PiggyController.Instance.IsPiggyActiveForEndGamePhase))
            EndGameOverlay.FadeInHeader(false);
        done?.Invoke();
    }
}
