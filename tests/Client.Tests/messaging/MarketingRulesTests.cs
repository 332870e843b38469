using System.Text.Json;
using System.Text.Json.Nodes;
using common;
using common.ims;
using common.ims.model;
using common.mes;
using Engine;

namespace Client.Tests;

public sealed class MarketingRulesTests : IDisposable
{
    private sealed class Rules : MESBase
    {
        public long Operand { get; set; }

        public List<string> Done { get; } = [];

        public override long GetOperandValue(int operandId) => Operand;

        public override void ExecuteDecision(List<MESDecision> decisions, int eventId) => Done.Add($"{eventId}: {decisions.Select(decision => decision.Id).Join(" ")}");

        public override void ExecuteBannerDecision(List<MESDecision> decisions) => Done.Add("banners: " + decisions.Select(decision => decision.Id).Join(" "));

        public override void HandleInsufficientFunds(long delta, AddMode addMode) { }
    }

    private readonly GameRun run = new();
    private readonly Rules rules;

    public MarketingRulesTests() => rules = new Node(Host.Current.Root, "Rules").Add<Rules>();

    public void Dispose() => run.Dispose();

    private void Parse(string json, bool clear = false) => rules.ParseMESJson((JsonObject)JsonNode.Parse(json)!, clear);

    private static string Deciding(int id, string materials = "") => $$"""{"id":{{id}},"vae":[{{materials}}]}""";

    [Theory]
    [InlineData("R", """10,"-",20""", "10 20")]
    [InlineData("R", """0,">",5""", "10 20 21")]
    [InlineData("R", """0,"<",5""", "-6 0 3 4")]
    [InlineData("R", """0,">=",5""", "5 10 20 21")]
    [InlineData("R", """0,"<=",5""", "-6 0 3 4 5")]
    [InlineData("R", """0,"=",5""", "")]
    [InlineData("N", "5", "5")]
    [InlineData("C", "3", "-6 0 3 21")]
    [InlineData("C", "0", "0")]
    [InlineData("X", "0", "")]
    public void AConditionHoldsForTheseValues(string type, string values, string expected)
    {
        Parse("""{"2":[{"cos":{"a":{"tye":"TYPE","id":1,"vae":[VALUES]}},"des":[{"id":1,"vae":[]}]}]}""".Replace("TYPE", type).Replace("VALUES", values));
        var holds = new long[] { -6, 0, 3, 4, 5, 10, 20, 21 }.Where(value =>
        {
            rules.Operand = value;
            return rules.Execute(2, banners: false);
        });
        Assert.Equal(expected, holds.Join(" "));
    }

    [Fact]
    public void TheFirstSetThatHoldsDecidesEvenIfItIsEmpty()
    {
        const string OnlyForFive = """{"cos":{"a":{"tye":"N","vae":[5]}},"des":[]}""";
        Parse($$"""{"2":[{{OnlyForFive}},{"des":[{{Deciding(7)}},{{Deciding(8)}}],"iDs":-1}]}""");
        Assert.Equal((true, true, false), (rules.Execute(2, banners: false), rules.Execute(2, banners: true), rules.Execute(9, banners: false)));
        rules.Operand = 5;
        Assert.False(rules.Execute(2, banners: false));
        Assert.Equal(["2: 7 8", "banners: 7 8"], rules.Done);
        Assert.Equal(2, rules.EventMap["2"][1].GetRandomDecisions().Count);
        Assert.Empty(rules.EventMap["2"][0].GetRandomDecisions());
    }

    [Fact]
    public void PackagesAreKeptAndADamagedSetLeavesWhatWasReadBefore()
    {
        var first = Deciding(1, """{"id":1,"aPm":{"pId":"p","ePId":"old"}}""");
        var second = Deciding(2, """{"id":3,"aId":4,"aPm":[{"id":2,"aId":2,"aPm":[{"pId":"p","ePId":"new"}]}]}""");
        Parse($$"""{"1":[{"des":[{{first}}]}],"2":[{"des":[{{second}}]}]}""");
        Assert.Equal(("new", 2), (rules.MESPackageIds["p"], rules.PO_material!.Id));
        Parse("{}", clear: true);
        Assert.Throws<JsonException>(() => Parse("""{"3":[{"des":[]},{"des":5}]}"""));
        Assert.Equal(("1 2 3", 1), (rules.EventMap.Keys.Join(" "), rules.EventMap["3"].Count));
        Parse("""{"1":[]}""", clear: true);
        Assert.Equal(("1", null, 1), (rules.EventMap.Keys.Join(" "), rules.PO_material, rules.MESPackageIds.Count));

        var zone = new IMSInteractionZoneMESWrapper(new() { Id = 42 }, "lobby");
        Assert.Equal(("42", "lobby", int.MaxValue, false), (zone.Id, zone.Location, zone.PopupIndex, zone.IsBanner));
        IMSController.Instance.ExecuteAction(zone);
        Assert.Contains("Rummy has only IMS", Assert.Single(Host.Current is HeadlessHost host ? host.TakeErrors() : []).Text);
    }
}
