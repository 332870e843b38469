/*
 * Shows the game's goods views in steps, each of which fills the view again with different sample
 * goods. The base scene logs in and loads the wardrobe in Prepare. The first scene drives a grid
 * of goods, with chosen columns and rows and an optional tooltip, and the second drives panels.
 * Each Build opens its view once, and its local Show function reuses that view for every step.
 */
using common.ims.model;
using common.views;
using Gallery.popups;
using LocalServer;

namespace Gallery.goods;

/// <summary>A scene with a frame for goods, and a player whose wardrobe is loaded.</summary>
public abstract class GoodsScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LogIn();
        game.LoadWardrobe();
    }
}

public sealed class GoodsListViewScene : GoodsScene
{
    public override void Build(Stage stage)
    {
        var place = stage.Open("GoodsPlace").Find("Place")!;
        var view = stage.Host.Templates.Open<GoodsListView>(place);
        // The view takes the size of its place before the first Show, which passes that same size
        // as the area to fill.
        view.Node.Size = place.Size;
        void Show(IMSGoodsList goods, int columns, int rows, bool iconsOnly = false) => view.InitGoodsListView(
            goods, place.Size, columns, rows, centerMode: true, activeTooltip: true, visualizeCoins: true, displayMode: new() { m_showIconOnly = iconsOnly });

        Show(SampleGoods.Kinds(), 5, 3);
        stage.Step("Every pack", () => Show(EveryPack(), 5, 3));
        stage.Step("Tooltip of every pack", () =>
        {
            Show(EveryPack(), 5, 3);
            view.ShowToolTip();
        });
        stage.Step("Icons only", () => Show(SampleGoods.Kinds(), 5, 3, iconsOnly: true));
        foreach (var kinds in (int[])[1, 2, 4, 6, 13])
        {
            stage.Step($"Tooltip of {kinds}", () =>
            {
                // Up to five kinds share one row, and the integer division rounds the rows up: 4
                // kinds give 4 columns and 1 row, 6 give 5 and 2, 13 give 5 and 3.
                Show(SampleGoods.Kinds(kinds), Math.Min(kinds, 5), (kinds + 4) / 5);
                view.ShowToolTip();
            });
        }
    }

    /// <summary>
    /// Makes 14 packs, which fit the 5 by 3 grid: rarities 1 to 6 with quantities equal to the
    /// rarity, 2 to 6 with two bonus cards, and 4 to 6 as jokers.
    /// </summary>
    private static IMSGoodsList EveryPack() => new()
    {
        Packs =
        [
            .. Enumerable.Range(1, 6).Select(rarity => SampleGoods.Pack(rarity, quantity: rarity)),
            .. Enumerable.Range(2, 5).Select(rarity => SampleGoods.Pack(rarity) with { numberOfBonusCards = 2 }),
            .. Enumerable.Range(4, 3).Select(rarity => SampleGoods.Pack(rarity) with { isJoker = true }),
        ],
    };
}

public sealed class GoodsListPanelsViewScene : GoodsScene
{
    public override void Build(Stage stage)
    {
        var view = stage.Host.Templates.Open<GoodsListPanelsView>(stage.Open("GoodsPlace").Find("Place")!);
        void Show(IMSGoodsList goods) => view.SetData(goods, showTooltip: true, fromClient: false, dontReduceSize: false);

        Show(SampleGoods.Some());
        stage.Step("Coins", () => Show(new() { CoinsValue = 1_250_000 }));
        stage.Step("Coins and many goods", () => Show(SampleGoods.Many()));
        stage.Step("A few goods", () => Show(SampleGoods.Kinds(2)));
        stage.Step("Many goods", () => Show(SampleGoods.Kinds(7)));
        stage.Step("Every kind", () => Show(SampleGoods.Kinds()));
    }
}
