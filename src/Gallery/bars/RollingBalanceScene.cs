/*
 * Rolls all balances of the page up by the same amount, in steps of different size and length.
 */
using common;

namespace Gallery.bars;

public sealed class RollingBalanceScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var rollers = stage.Open("RollingBalance").AllBelow<BalanceRoller>().ToList();
        Roll(4750, seconds: .8f);
        stage.Step("A small prize", () => Roll(4750, seconds: .8f));
        stage.Step("A fortune", () => Roll(12_480_000, seconds: 3));
        stage.Step("Skip", () => rollers.ForEach(roller => roller.Skip(doOnDone: true)));

        void Roll(long amount, float seconds)
        {
            foreach (var roller in rollers)
            {
                // Ends a roll still under way, without its closing action, before the next one
                // begins.
                roller.Skip(doOnDone: false);
                roller.RollUpBalance(amount, seconds);
            }
        }
    }
}
