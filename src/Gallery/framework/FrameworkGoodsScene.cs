/*
 * Shows goods on three shelves, parsed either from JSON or from a block in the socket's format.
 * Build fills the shelves through its local Show, which opens one cell per good and hands it the
 * whole list with its index. SamplePictures answers the cells' requests for pictures after a
 * chosen delay, so that late pictures can be watched. Parse and Decode are static and need no
 * stage.
 */
using System.Text.Json.Nodes;
using common.comm;
using Engine;
using Velmora.Bits;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.Goods.Parsing;
using Velmora.Bits.Goods.Views;

namespace Gallery.framework;

/// <summary>Rows of the framework's goods, read from both forms in which servers send them.</summary>
public sealed class FrameworkGoodsScene : GalleryScene
{
    public const string AllFaces = """
        [{"gTe":"C","quy":3500}, {"gTe":"E","quy":15}, {"gTe":"T","quy":2}, {"gTe":"V","id":7,"quy":2,"vae":1000,"vTe":"C"},
         {"gTe":"K","id":1,"quy":3,"cQy":4,"cMRy":1}, {"gTe":"CT","id":1,"quy":2,"ter":2}, {"gTe":"BF","id":41,"quy":2}, {"gTe":"I","id":5,"quy":1},
         {"gTe":"CD","id":3,"cDNe":"Velvet","cDASs":{"bue":"","iny":"","gVw":"card-back-2","tie":"","cDOBSe":""}}]
        """;

    private const string OneOfEach = "{{C,1},{G,1},{T,1},{V,1,8,50000},{K,1,0,3,1,1,2},{CT,1,,1,1},{BF,1,42},{I,1,5}}";

    /// <summary>
    /// The amount 2500000000 lies above the largest int, 2147483647, so it needs a wider number on
    /// its way to the cell.
    /// </summary>
    private const string Special = """
        [{"gTe":"V","id":9,"quy":3,"vae":500,"vTe":"P"}, {"gTe":"K","id":2,"quy":1,"cQy":1,"cMRy":1,"iJr":1}, {"gTe":"K","id":3,"quy":12,"cMRy":6,"iJr":1},
         {"gTe":"C","quy":99999}, {"gTe":"C","id":1,"quy":2500000000}, {"gTe":"T","quy":1200}, {"gTe":"CT","id":2,"quy":1,"ter":3},
         {"gTe":"BF","id":40,"quy":1}, {"gTe":"BF","id":7,"quy":1}]
        """;

    public override void Build(Stage stage)
    {
        var page = stage.Open("GoodsShelves");
        var note = page.Find("Note")!.Get<Text>()!;
        Show("Json", Parse(AllFaces), delay: 0);
        Show("Socket", VelmoraGoodsParamsParser.ParseGoodsList(Decode(OneOfEach)), delay: 0);
        Show("Special", Parse(Special), delay: .5f);
        stage.Step("Pictures come late", () => Show("Json", Parse(AllFaces), delay: 2));
        stage.Step("A code without a face", () =>
        {
            Show("Json", Parse("""[{"gTe":"C","quy":3500}, {"gTe":"D","quy":2}, {"gTe":"T","quy":2}]"""), delay: 0);
            // Comes after Show, which empties the note. Single throws unless exactly one error is
            // waiting, so the step also checks that the odd code is reported once.
            note.Content = stage.Host.TakeErrors().Single().Text;
        });
        stage.Step("All nine again", () => Show("Json", Parse(AllFaces), delay: 0));

        void Show(string shelf, VelmoraGoodsList goods, float delay)
        {
            var cells = page.Find(shelf)!.Find("Cells")!;
            // The old cells go first, so that a step replaces the row instead of making it longer.
            cells.DestroyChildren();
            note.Content = "";
            for (var i = 0; i < goods.Goods.Count; i++)
                stage.Host.Templates.Find("GoodsShelfCell").Open<VelmoraGoodView>(cells).Init(goods, new SamplePictures(delay), i);
        }
    }

    /// <summary>
    /// The text must hold an array at its top; AsArray throws on an object or a single value.
    /// </summary>
    public static VelmoraGoodsList Parse(string json) => VelmoraGoodsJsonParser.ParseGoodsList(JsonNode.Parse(json)!.AsArray());

    /// <summary>A block as it arrives in a socket message.</summary>
    public static CompositeParam Decode(string block)
    {
        var decoder = new Decoder(CodecDelimiter.BLOCK_START, CodecDelimiter.BLOCK_END, CodecDelimiter.PARAM);
        // The letters GL stand before the block when it is decoded, and only the decoded Params
        // are handed on to the goods parser.
        return new() { Params = decoder.Decode(System.Text.Encoding.UTF8.GetBytes("GL" + block)).Params };
    }

    /// <summary>Stands where the game's adapter will, and answers after some seconds.</summary>
    public sealed class SamplePictures(float delay) : IGoodsViewGameAdapter
    {
        public void GetAvatarItemSprite(int itemID, Action<string?> callback) => Answer(callback, "icon-crown");

        /// <summary>
        /// Ids 40 to 42 have a picture. Any other id, such as 7, is still answered, but with null.
        /// </summary>
        public void GetFakeGoodSprite(int goodID, Action<string?> callback) => Answer(callback, goodID switch
        {
            40 => "supper-bomb",
            41 => "supper-skip-1",
            42 => "supper-win-all",
            _ => null,
        });

        public void GetCardDeckSkinSprite(string cardDeckSkinPath, Action<string?> callback) => Answer(callback, cardDeckSkinPath);

        /// <summary>
        /// A delay of 0 takes the same way through the dispatcher as a longer one.
        /// </summary>
        private void Answer(Action<string?> callback, string? sprite) => MainThreadDispatcher.Instance.Delay(delay, () => callback(sprite));
    }
}
