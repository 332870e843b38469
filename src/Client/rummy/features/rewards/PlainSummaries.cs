using cardGames;
using cardGames.views;
using common.utils;
using Engine;
using SkiaSharp;

namespace rummy.views;

// The plainer variants that a rummy end screen can take in place of the shared views, by naming them as `view` in the same templates.

/// <summary>Writes amounts in full, counts every tie as a loss, and leaves a loser's coin box alone.</summary>
public sealed class RummyAwardingSummaryView : AwardingSummaryView
{
    protected override SummaryStyle Style => SummaryStyle.Plain;

    protected override string WonPrefix => SummaryTexts.Gold;

    protected override bool CountsAsWin(EndAs endedAs) => endedAs.IsWin();

    protected override string? TitleFor(EndAs endedAs) => null;

    protected override string WriteSideBet(long coins) => (Won ? SummaryTexts.Gold : "") + FormatUtils.FormatBalance(coins);

    protected override void ShowLoss() { }
}

/// <summary>Writes amounts in full, stamps without a sound, and doesn't shine after a skip.</summary>
public sealed class RummyKavrelsAwardingSummaryView : KavrelsAwardingSummaryView
{
    protected override SummaryStyle Style => SummaryStyle.Plain;

    protected override string WriteWin(long coins) => SummaryTexts.Gold + base.WriteWin(coins);

    protected override bool SaysMatchOver => false;

    protected override void PlayStampSound() { }

    protected override void ShineAfterSkip() { }
}

/// <summary>Writes the bonus in the short form, and can be closed right after the video was chosen.</summary>
public sealed class RummyLevelUpSubPopup : LevelUpSubPopup
{
    protected override void ShowBonus(long coins) => m_reward.SetBalance(coins, spriteIndex: 0, addSpace: true, showCoinSprite: false);

    protected override void FreezeContinueButton() { }

    /// <summary>It stays on the screen as its clip has left it, but must not take the presses of what lies below.</summary>
    protected override void AfterFade() => Node.GetOrAdd<Group>().Blocks = false;
}

/// <summary>For templates without a grey picture and without sparks.</summary>
public sealed class RummyGoldKavrelView : GoldKavrelView
{
    protected override SKColorF DisabledFontColor => new(.27f, .211f, .286f);
}
