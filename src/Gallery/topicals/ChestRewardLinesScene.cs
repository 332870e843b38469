/*
 * Stacks three reward lines on one page, each opened from the template and filled with a different
 * mix of coins and goods.
 */
using cardGames.views;
using common.ims.model;
using Engine;

namespace Gallery.topicals;

/// <summary>The line that tells what a chest gives: coins alone, goods alone, and both.</summary>
public sealed class ChestRewardLinesScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var page = new Node(stage.Root, "Lines", node => node.Fill());
        IMSGoodsList[] prizes =
        [
            new() { CoinsValue = 2_500 },
            new() { TopicalHearts = [3], TopicalItems = [new(1, 20)] },
            new() { CoinsValue = 25_000, TopicalHearts = [3] },
        ];
        foreach (var (index, prize) in prizes.Index())
        {
            var line = stage.Host.Templates.Open<TopicalChestRewardLine>(page);
            // Centres the three lines around the middle: indexes 0, 1 and 2 give -160, 0 and 160.
            line.Node.Y = (index - 1) * 160;
            line.Show(prize);
        }
    }
}
