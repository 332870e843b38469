using System.Text.Json.Nodes;
using cardGames.comm;
using common;

namespace Gallery.goods;

/// <summary>The cells find their rows and their size in the place that they are given.</summary>
public sealed class GoodsListViewScene : GalleryScene
{
    private const string Few = """{"gTe":"K","quy":2,"cMRy":3},{"gTe":"V","vae":500,"quy":1},{"gTe":"I","id":7},{"gTe":"G","id":1,"quy":40}""";

    private const string Others = """
        {"gTe":"CD","id":"4"},{"gTe":"AC","quy":10,"id":2},{"gTe":"T","id":1,"quy":3},{"gTe":"PH","quy":5},{"gTe":"AR","quy":-1},{"gTe":"BF","id":"1","quy":2}
        """;

    public override void Build(Stage stage)
    {
        var place = stage.Open("GoodsPlace").Find("Place")!;
        var view = stage.Host.Templates.Open<GoodsListView>(place);
        void Show(string entries) =>
            view.InitGoodsListView(CardGamesCommManager.Parser.ParseGoodsList(JsonNode.Parse($"[{entries}]")!.AsArray()), place, activeTooltip: true);

        Show(Few);
        stage.Step("One", () => Show("""{"gTe":"K","quy":1,"cMRy":5}"""));
        stage.Step("A few", () => Show(Few));
        stage.Step("Every kind", () => Show($"{Few},{Others}"));
    }
}
