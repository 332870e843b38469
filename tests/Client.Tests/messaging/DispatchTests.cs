using cardGames;
using cardGames.models;
using common;
using common.ims;
using Engine;
using LocalServer;
using rummy.models;

namespace Client.Tests;

public sealed class DispatchTests : MessageRun
{
    public DispatchTests() => PutBundle("empty", "<Node/>");

    private List<string> Opened => ((RecordedSystem)Host.Services.Get<ISystemPort>(() => new RecordedSystem())).Opened;

    /// <summary>Runs something while a message is shown, and says what has joined the stack and how.</summary>
    private string Outcome(Action act)
    {
        ClosePopups();
        var before = Popups.ShowMessagePopup("Before", AddMode.ShowAndRemove);
        act();
        var added = Popups.m_popups.Node.Children.Select(node => node.Get<PopupBase>()!).Where(popup => popup != before).Select(popup => popup.GetType().Name).ToList();
        if (added.Count == 0)
            return before.IsClosing ? "closes" : "nothing";
        return $"{string.Join('+', added)} {(before.IsClosing ? "now" : "waits")}";
    }

    [Fact]
    public void DecisionsWaitBehindTheShownPopupUnlessTheyTakeItsPlace()
    {
        (int Id, string Outcome)[] cases =
        [
            (3, "RummySocialPopup waits"), (7, "IMSCashierPopup waits"), (12, "RummyPlayerProfilePopup waits"), (13, "AvatarCreationPopup now"),
            (93, "IMSCashierPopup now"), (4, "nothing"), (16, "nothing"), (21, "nothing"), (94, "nothing"),
        ];
        Assert.Equal(cases, cases.Select(entry => (entry.Id, Outcome(() => Ims.ExecuteDecision(new(entry.Id, 0, [], []))))));
    }

    [Fact]
    public void ATemplateCodeChoosesThePopup()
    {
        (string Code, bool IsBundle, string Outcome)[] cases =
        [
            ("PO", true, "IMSPOPopup now"), ("OT", true, "RummyIMSOpenTablePopup now"), ("RF", true, "RafflePOPopup now"), ("BO", true, "IMSBonusPopup now"),
            ("APO", true, "IMSAPOPopup now"), ("MG", true, "IMSMGAPPopup now"), ("CR", false, "IMSCashierPopup now"), ("OC", true, "IMSOpenCashierPopup now"),
            ("TT", true, "nothing"), ("POG", true, "nothing"), ("??", true, "IMSBundlePopup now"), ("", false, "IMSTemplatePopup now"),
        ];
        Assert.Equal(cases, cases.Select(entry => (entry.Code, entry.IsBundle, Outcome(() =>
            Ims.ShowPopup(new() { Id = "z", TemplateId = entry.Code, IsAssetBundle = entry.IsBundle, Source = "Messages/empty.bundle" }, AddMode.ShowAndRemove)))));
    }

    [Fact]
    public void ActionsTakeThePlaceOfTheMessageAndSkipWhatTheServerLeftOut()
    {
        Send("child", $""" "tId":"PO",{From("empty")} """);
        (string Members, string Outcome)[] cases =
        [
            (""" "acn":{"id":1} """, "IMSCashierPopup now"), (""" "acn":{"id":3} """, "RummySocialPopup now"), (""" "acn":{"id":12} """, "closes"),
            (""" "acn":{"id":19} """, "RummyPlayerProfilePopup now"), (""" "acn":{"id":4},"chn":["child"] """, "IMSPOPopup now"),
            (""" "acn":{"id":42},"cBn":"N" """, "nothing"), (""" "acn":{"id":42},"cBn":"X" """, "closes"), (""" "acn":{"id":8} """, "nothing"),
            (""" "acn":{"id":4},"chn":["unknown"] """, "nothing"), (""" "acn":{"id":4} """, "nothing"), (""" "acn":{"id":2} """, "nothing"),
            (""" "acn":{"id":6} """, "nothing"), (""" "acn":{"id":17} """, "nothing"), (""" "acn":{"id":18} """, "nothing"), (""" "acn":{"id":39} """, "nothing"),
            (""" "acn":{"id":47} """, "nothing"),
        ];
        Assert.Equal(cases, cases.Select(entry => (entry.Members, Outcome(() => Ims.ExecuteAction(Send("z", entry.Members))))));
        Assert.Equal("z", Ims.FindIZoneById("child")!.OriginMetadata);

        EndGameController.Instance.waitingForRematch = true;
        Assert.Equal("nothing", Outcome(() => Ims.ExecuteAction(Send("z", """ "acn":{"id":4},"chn":["child"] """))));
    }

    [Fact]
    public void AnAddressIsCheckedAfterItIsDecoded()
    {
        foreach (var address in new[] { "https%3A%2F%2Fexample.org%2Fnews", "%66ile%3A%2F%2F%2Fbin%2Fsh" })
            Ims.ExecuteAction(Send("z", $$""" "acn":{"id":6,"vas":[{"vae":"{{address}}"}]} """));
        Host.TakeErrors();
        Assert.Equal(["https://example.org/news"], Opened);
    }

    [Fact]
    public void TablesOpenAtMostEveryTwoSeconds()
    {
        var tables = RummyModelManager.Instance.Cached_single_matches;
        var known = tables.Count;
        foreach (var (id, pause) in new[] { (901, 1), (902, 1.5), (903, 0) })
        {
            // The table is above the player's level, so the lobby goes no further than a message.
            var table = (TestTables.Regular with { Id = id, MinLevel = 80 }).Describe();
            Ims.ExecuteAction(Send("z", $$""" "acn":{"id":17},"dCt":{"cot":[{},{{table.ToJsonString()}}]} """), 1);
            World.Run(pause);
        }
        Assert.Equal(["901", "903"], tables.Keys.Skip(known));
    }

    [Fact]
    public void AnEventRunsItsZonesInOrderAndStaysUnlessItIsDeleted()
    {
        var quietEvents = 0;
        Ims.NoIMSPopupsShown += () => quietEvents++;
        Send("a", $""" "tId":"PO",{From("empty")} """);
        Send("b", From("empty"));
        SampleMessages.Deliver("""{"evs":{"2":{"des":[{"id":1,"iZs":["a","unknown","b"]}]},"13":{}}}""");
        Assert.True(Ims.DoesEventHaveTemplateID("2", "PO"));

        Ims.TriggerEvent("2", deleteAfterTriggering: true);
        Ims.TriggerEvent("13", deleteAfterTriggering: false);
        Assert.Equal(("IMSPOPopup", 2), (Popups.GetOpenPopup!.GetType().Name, Popups.ActivePopupCount));
        Assert.Equal((false, true, 1, "2"), (Ims.HasEvent("2"), Ims.HasEvent("13"), quietEvents, Ims.FindIZoneById("b")!.OpeningEvent!.Id));
    }

    [Fact]
    public void MissingCoinsLeadToTheServersOfferOnlyIfItHasOne()
    {
        Assert.False(Ims.HandleInsufficientFunds(100, AddMode.ShowAndRemove));
        Game.GiveSample("event-4");
        Assert.True(Ims.HandleInsufficientFunds(100, AddMode.ShowAndRemove));
        Assert.IsType<AutoMessagePopup>(Popups.GetOpenPopup);
        World.RunUntil(() => Popups.GetOpenPopup is common.ims.views.IMSPOPopup);
    }

    [Fact]
    public void AForcedUpdateStandsAloneAndCannotBeClosed()
    {
        Popups.ShowMessagePopup("Before", AddMode.ShowAndRemove);
        Game.GiveSample("forced-update");
        Assert.True(Ims.ForcedUpdateActive && Ims.ShouldShowForceUpdate());
        World.RunUntil(() => Host.FindButton("Update") != null);
        Game.Press("Update");
        Popups.GetOpenPopup!.OnBackButtonClicked();
        World.Run(.5);
        Assert.Equal(1, Popups.ActivePopupCount);
        Assert.Single(Opened);
    }

    [Fact]
    public void ImpressionsAndClicksReachTheServerAndTheirKeysPileUp()
    {
        Game.GiveSample("offer-three");
        Ims.TriggerEvent(IMSController.EVENT_LOGIN, deleteAfterTriggering: false);
        AwaitContent();
        var shownAt = UnixNow;
        var zone = Ims.FindIZoneById("specials")!;
        Ims.FireClickTracking(zone, 2);

        var impression = Assert.Single(Reported(MessageTracking.Impression));
        Assert.Equal(("specials", $"{ModelManager.Instance.GetUser()!.GetID()}"), (impression.Name, impression.Player));
        Assert.Equal(("specials", "1", $"{shownAt}"), (impression.Parameters["mDa"], impression.Parameters["eId"], impression.Parameters["ts"]));
        Assert.InRange(double.Parse(impression.Parameters["lt"]), 0, 1);
        var click = Assert.Single(Reported(MessageTracking.Click));
        Assert.Equal(impression.Parameters.Append(new("aId", "2")), click.Parameters);

        ClosePopups();
        OpenOffer(zone);
        AwaitContent();
        Assert.Equal("-1", Reported(MessageTracking.Impression)[^1].Parameters["lt"]);
    }
}
