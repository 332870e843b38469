using System.Text.Json.Nodes;
using common;
using common.ims;
using common.ims.model;

namespace Client.Tests;

public sealed class MessageTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly IMSController messages = IMSController.Instance;
    private int changes;

    public MessageTests() => messages.IMSEventDataChanged += () => changes++;

    public void Dispose() => run.Dispose();

    private void Arrive(string json, bool fireChangeEvent = false) => messages.ParseIMSData((JsonObject)JsonNode.Parse(json)!, fireChangeEvent);

    [Fact]
    public void AnEventBringsItsDecisionsAndZones()
    {
        Arrive("""
            {"evs":{"1":{"des":[{"id":1,"wet":3,"iZs":[123,"abc"]}],
                         "iZMp":{"123":{"tId":"PO","acn":{"id":2,"vas":[{"vae":"p1","ePId":"x1"},{"vae":"p2","ePId":"x2"}]},
                                        "trg":{"iEe":"1","cEe":2},"vLt":{"exs":12.9,"iVe":1},"oPs":{"diceId":7}}}}},
             "iZMp":{"abc":{"lon":"H1","mTe":"B"}}}
            """);
        var zone = messages.FindIZoneById("123")!;
        Assert.Equal("PO", zone.TemplateId);
        Assert.Equal((true, false, "7"), (zone.TrackImpressions, zone.TrackClicks, zone.OptionalParam("diceId")));
        Assert.Equal(new IMSViewLimit(12, "", true), zone.ViewLimit);
        Assert.Equal("p1=x1 p2=x2", messages.PackageIds.Select(package => $"{package.Key}={package.Value}").Join(" "));
        Assert.Same(messages.FindIZoneById("abc"), Assert.Single(messages.BannersByLocations["H1"]));
    }

    [Fact]
    public void WrongKindsEverywhereReadAsMissing()
    {
        const string Wrong = """
            {"lon":{},"mDa":[],"src":null,"tId":{},"cBn":[],"orr":"high","acn":[1],"chn":"a","dCt":5,"lSs":{},"vLt":[],"trg":"on",
             "tDa":[],"pIx":{},"iBe":true,"mTe":"b","oPs":"x"}
            """;
        Arrive($$"""{"evs":{"1":{"des":{"id":1},"iZMp":[]},"2":7,"3":null},"iZMp":{"wrong":{{Wrong}},"number":4,"none":null},"rIZs":{} }""");
        Assert.True(messages.HasEvent("1") && messages.HasEvent("2") && messages.HasEvent("3"));
        var wrong = messages.FindIZoneById("wrong")!;
        var missing = messages.FindIZoneById("number")!;
        Assert.Equal(Describe(missing), Describe(wrong));
        Assert.Empty(missing.TrackingData!);
        Assert.Empty(missing.OptionalParams!);
        Assert.Null(wrong.TrackingData);
        Assert.Null(wrong.OptionalParams);
        Assert.Empty(messages.BannersByLocations);
    }

    [Fact]
    public void ALocationHasItsLatestBannerOrItsBestOnesFirst()
    {
        Arrive("""
            {"iZMp":{"a":{"lon":"H1","mTe":"B"},"b":{"lon":"H1","mTe":"B"},
                     "c":{"lon":"L1","mTe":"B","orr":1},"d":{"lon":"L1","mTe":"B","orr":5},"e":{"lon":"L1","mTe":"B","orr":3}}}
            """);
        Arrive("""{"iZMp":{"c":{"lon":"L1","mTe":"B","orr":9}}}""");
        Assert.Equal(["b", "c,d,e"], messages.BannersByLocations.Values.Select(banners => banners.Select(banner => banner.Id).Join(",")));
        Assert.Equal(0, changes);
        Arrive("""{"rIZs":["b","e","a"]}""");
        Assert.Equal(["L1"], messages.BannersByLocations.Keys);
        Assert.Equal(1, changes);
        Assert.NotNull(messages.FindIZoneById("b"));
        Arrive("{}", fireChangeEvent: true);
        Assert.Equal(1, changes);
    }

    private static string Describe(IMSInteractionZone zone) => new object?[]
    {
        zone.Location, zone.Metadata, zone.Source, zone.TemplateId, zone.CloseBtnType, zone.Order, zone.Action.Id, zone.Action.Values.Count, zone.ChildIds.Count,
        zone.DynamicContent.Content.Count, zone.DynamicContent.Style.Count, zone.DynamicContent.Placeholders.Count, zone.Languages.Count, zone.ViewLimit,
        zone.TrackImpressions, zone.TrackClicks, zone.PopupIndex, zone.IsAssetBundle, zone.IsBanner,
    }.Join("|");

    [Theory]
    [InlineData("7")]
    [InlineData("[7]")]
    [InlineData("\"text\"")]
    public void NoPartOfAnotherKindFailsAMessage(string wrong)
    {
        string[] shapes =
        [
            """{"evs":@,"iZMp":@,"rIZs":@}""",
            """{"evs":{"1":@,"2":{"des":[@],"iZMp":{"a":@}}},"iZMp":{"b":@}}""",
            """{"iZMp":{"c":{"acn":@,"dCt":@,"trg":@,"vLt":@,"tDa":@,"oPs":@},"d":{"acn":{"vas":[@]},"dCt":{"cot":[@],"pls":@}}}}""",
        ];
        foreach (var shape in shapes)
            Arrive(shape.Replace("@", wrong));
        Assert.Equal(["a", "b", "c", "d"], messages.Zones.Select(zone => zone.Id).Order());
    }
}
