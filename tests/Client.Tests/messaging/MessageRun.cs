using cardGames;
using common;
using common.ims;
using common.ims.model;
using common.ims.views;
using Engine;
using LocalServer;

namespace Client.Tests;

/// <summary>A game that is logged in, without a lobby. Tests write their zones as the server would.</summary>
public abstract class MessageRun : IDisposable
{
    protected const string Coins500 = """{"gTe":"C","quy":500}""";
    protected const string Voucher = """{"gTe":"V","vId":"v","vae":1000,"quy":2,"vTe":"C"}""";

    protected MessageRun()
    {
        Game = World.Join();
        Game.LogIn();
        World.RunUntil(() => IMSController.TracksBanners, what: "the settings");
    }

    protected TestWorld World { get; } = new();

    protected TestGame Game { get; }

    protected HeadlessHost Host => Game.Host;

    protected static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    protected static cardGames.ims.CardGamesIMSController Ims => cardGames.ims.CardGamesIMSController.Instance;

    protected long UnixNow => World.Now.ToUnixTimeSeconds();

    public void Dispose() => World.Dispose();

    /// <summary>Delivers a zone with these members, and returns it.</summary>
    protected static IMSInteractionZone Send(string id, string members)
    {
        SampleMessages.Deliver($$"""{"iZMp":{"{{id}}":{"mDa":"{{id}}",{{members}} } } }""");
        return Ims.FindIZoneById(id)!;
    }

    protected static string From(string bundle) => $$""" "iBe":1,"src":"Messages/{{bundle}}.bundle" """;

    /// <summary>The members of a zone that sells the packages "p0", "p1" and so on, each with these goods.</summary>
    protected static string Selling(params (string Goods, int More)[] offers)
    {
        var values = offers.Select((_, index) => $$"""{"vae":"p{{index}}"}""");
        var entries = offers.Select((offer, index) => $$"""{"cot":{{index}}.99,"pMe":{{offer.More}},"gds":500,"gLt":[{{offer.Goods}}]}""");
        return $$""" "acn":{"id":2,"vas":[{{string.Join(',', values)}}]},"dCt":{"cot":[{{string.Join(',', entries)}}]} """;
    }

    /// <summary>The texts that can be seen below a node, without the tag of the coin.</summary>
    protected static string TextsOf(Node node) =>
        string.Join(" | ", node.AllBelow<Text>(onlyActive: true).Select(text => text.Content.Replace("<sprite=1>", "").Trim()).Where(text => text != ""));

    protected void PutBundle(string name, string template) => World.Server.Hosted.Put($"Messages/{name}.bundle/templates/Test-{name}.xml", template);

    protected void AwaitContent()
    {
        World.Step();
        World.RunUntil(Host.Root.HasLoadedMessages);
    }

    protected void ClosePopups()
    {
        Popups.RemovePopups();
        World.Step();
    }

    /// <summary>Shows that a popup closes by itself, and not the one above it.</summary>
    protected void AssertLeavesAlone(PopupBase popup)
    {
        var cover = Popups.ShowMessagePopup("Above", AddMode.ShowAndKeep);
        for (var second = 0; second < 22 && popup.IsAlive(); second++)
            World.Step(1);
        World.Run(.6);
        Host.TakeErrors();
        Assert.Equal((false, cover, 1), (popup.IsAlive(), Popups.GetOpenPopup, Popups.ActivePopupCount));
    }

    /// <summary>The events of this kind that have reached the server.</summary>
    protected List<TrackedEvent> Reported(string kind)
    {
        World.Run(.1);
        return [.. World.Backend.Get<Events>().Latest.Where(entry => entry.Kind == kind)];
    }

    protected IMSPopup OpenOffer(IMSInteractionZone zone, OpenType openType = OpenType.OTHER) =>
        Popups.ShowIMSPOPopup(AddMode.ShowAndRemove, zone, close_delegate: null, openType);
}
