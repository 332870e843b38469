/*
 * Feeds the reward bench with lists of goods in the short-keyed JSON that it parses, from coins
 * alone to many kinds. Steps only replace the entry text; the bench's own change handler does the
 * parsing and drawing.
 */
namespace Gallery.goods;

public sealed class RewardBenchScene : GoodsScene
{
    public override string Name => "Rewards";

    public override void Build(Stage stage)
    {
        var bench = stage.Open<RewardBench>();
        Step("Coins", """[{"gTe":"C","quy":50000}]""");
        Step("Coins and a few goods", """[{"gTe":"C","quy":5000},{"gTe":"K","quy":2,"cQy":4,"qCMRy":1,"cMRy":3},{"gTe":"V","vae":500,"quy":1},{"gTe":"I","id":4101}]""");
        Step("Coins and many goods", """
            [{"gTe":"C","quy":1250000},{"gTe":"K","quy":2,"cQy":4,"qCMRy":1,"cMRy":3},{"gTe":"V","vae":20000,"quy":3},{"gTe":"I","id":4101},{"gTe":"G","id":1,"quy":40},{"gTe":"AR","quy":7}]
            """);
        // This list comes from a server reward, so the step also runs the output of Describe
        // through the bench.
        Step("A few goods", new LocalServer.Reward { Decks = [LocalServer.DeckDesign.Orchard.Id], Gems = 40 }.Describe().ToJsonString());
        Step("Many goods", """
            [{"gTe":"K","quy":2,"cQy":4,"qCMRy":1,"cMRy":3},{"gTe":"K","quy":1,"cQy":4,"qCMRy":1,"cMRy":5},{"gTe":"V","vae":500,"quy":1},{"gTe":"V","vae":5000,"quy":3},
             {"gTe":"I","id":4101},{"gTe":"G","id":1,"quy":40},{"gTe":"AC","quy":10,"id":2}]
            """);
        // The text is a valid JSON array, so it passes the bench's array check and the bare 5
        // reaches the goods parser.
        Step("A wrong list", """[{"gTe":"C","quy":500},5]""");

        void Step(string name, string goods) => stage.Step(name, () => bench.Entries.Text = goods);
    }
}
