using System.Numerics;
using cardGames;
using cardGames.models;
using cardGames.piggy.controllers;
using cardGames.quests.models;
using common;
using common.models;
using Engine;

namespace rummy.views;

// The header's coin box. It starts with the balance before the match: the screen holds back what the match has changed, until it has shown that.
public sealed partial class ModularEndGameOverlay
{
    private const int CoinComets = 5;

    private LastProgress m_lastProgress = null!;
    private CoinHold? uncounted;

    /// <summary>The coins of a quest's stage, which the quest's panel flies when the match's own have been counted.</summary>
    private CoinHold? stagePrize;

    public Node XPTooltip = null!;

    public ProgressView ProgressView => header.progressView;

    private BalanceCoinTextbox CoinBox => header.balanceCoinTextbox;

    public (Node Target, BalanceCoinTextbox Text, Animator? Animator) GetCoinBox()
    {
        var box = CoinBox.Node.Parent!;
        return (box.Find("CoinsIconDummy") ?? box, CoinBox, box.Get<Animator>());
    }

    public Node GetXpTarget() => ProgressView.Xp_object;

    /// <summary>Opens an overlay for comets that leaves the skip button usable.</summary>
    public static CometOverlay ShowComets()
    {
        var comets = OverlaysManager.Instance.ShowCometOverlay();
        comets.BlocksInput = false;
        return comets;
    }

    /// <summary>After a skip nothing flies, as the box shows the final balance already.</summary>
    /// <param name="coinsAmount">0 for a second stream, whose coins are counted and heard with those of the first.</param>
    public void FlyCoinsComet(long coinsAmount, Node origin, Action? cometsFlightDone = null, double extraDelay = 0)
    {
        if (IsSkipping)
        {
            cometsFlightDone?.Invoke();
            return;
        }
        var (target, text, animator) = GetCoinBox();
        var comets = ShowComets();
        comets.FlyComets(CardGamesPopupManager.Instance.CoinTrail, CoinComets, origin, target, extraDelay, text_object: text, amount: coinsAmount,
            animation_controller: coinsAmount == 0 ? null : animator, CometsFlightDone: Landed, path_points: new Vector2(0, .4f));
        ExperiencePointsTooltip();

        void Landed()
        {
            if (this.IsAlive())
                cometsFlightDone?.Invoke();
        }
    }

    /// <summary>Does nothing once the box shows the final balance.</summary>
    public void AddAmountToCoinbox(long amount)
    {
        if (!hasControl && !IsSkipping)
            uncounted?.Coins -= amount;
    }

    /// <summary>Shows at once what the match has brought or cost. What the box lacked then would count as coins of the quest's panel.</summary>
    private void ShowMatchBalance()
    {
        uncounted?.Coins = 0;
        CoinBox.Amount = Player.ShownCoins;
    }

    public void FadeInHeader(bool fadeIn)
    {
        header.ShowTop(fadeIn, animate: true, show_dots: false, isEndOfMatch: false, interactable: false, IsSkipping || hasControl);
        m_piggyHeaderView.Node.Active = PiggyController.Instance.IsPiggyActiveForUser;
    }

    /// <summary>Explains the experience bar, after the player's first game. One that he has left has brought him no experience.</summary>
    public void ExperiencePointsTooltip()
    {
        var hasGained = (Player.GetLevel(), Player.GetXPInLevel()) != (m_lastProgress.Level, m_lastProgress.XP);
        if (hasGained && Player.GetGamesPlayedInThisApp() == 1 && !LocalDataController.instance.GetSettingAsBool("FtueNewKillSwitch", false))
            XPTooltip.Active = true;
    }

    /// <summary>The report may come when the box is counting already. The quest's panel flies the coins later.</summary>
    private void HoldStagePrize(EndGameQuestData report)
    {
        if (!hasControl)
            stagePrize?.Coins += Math.Clamp(Player.ShownCoins - CoinBox.Amount, 0, report.CoinsDelta);
    }

    private void ShowSkippedHeader()
    {
        FadeInHeader(true);
        // The bar may be filling already.
        ProgressView.StartProgressAnimation(ff_animation: true, done_progress: null);
    }
}
