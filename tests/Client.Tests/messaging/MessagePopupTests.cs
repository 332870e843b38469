using cardGames;
using cardGames.models;
using common;
using common.ims.views;
using LocalServer;

namespace Client.Tests;

public sealed class MessagePopupTests : MessageRun
{
    private static string Offer(string bundle = "offer-three") => $""" "tId":"PO",{From(bundle)},{Selling((Coins500, 20))} """;

    private static int Builds(IMSPopup popup) => popup.m_content.Children.Count;

    [Fact]
    public void TheContentIsBuiltOnceWheneverItsBundleComes()
    {
        var zone = Send("z", Offer());
        World.Faults.Add(Fault.Delay(Target.Content("Messages/*"), 7, times: 1));
        var late = OpenOffer(zone);
        World.Run(4.5);
        Assert.Equal("", TextsOf(late.Node));
        World.Run(1);
        Assert.StartsWith("Still loading", TextsOf(late.Node));

        var cover = Popups.ShowMessagePopup("Above", AddMode.ShowAndKeep);
        World.RunUntil(() => Builds(late) == 1);
        Assert.Same(cover, Popups.GetOpenPopup);
        Popups.HidePopup();
        World.RunUntil(() => Popups.GetOpenPopup == late);
        Assert.Equal(1, Builds(late));

        var waiting = Popups.ShowIMSPOPopup(AddMode.DontShowIfPopupShown, zone, close_delegate: null, OpenType.OTHER);
        Assert.Equal(0, Builds(waiting));
        Popups.HidePopup();
        World.RunUntil(() => Popups.GetOpenPopup == waiting);
        Assert.Equal((1, null), (Builds(waiting), waiting.Node.GetBelow<IMSLoader>()));
    }

    [Theory]
    [InlineData("silent", "IMS_load_popup_abort")]
    [InlineData("damaged", "IMS_load_popup_failed")]
    [InlineData("mistaken", "IMS_load_popup_failed")]
    [InlineData("ended", null)]
    public void APopupThatCannotGoOnClosesItselfAndNotTheOneAboveIt(string trouble, string? reported)
    {
        PutBundle("mistaken", "<NoSuchElement/>");
        if (trouble is "silent" or "damaged")
            World.Faults.Add(new(Target.Content("Messages/*"), trouble == "silent" ? FaultKind.Silence : FaultKind.Damage));
        var popup = OpenOffer(Send("z", Offer(trouble == "mistaken" ? trouble : "offer-three") + $$""","vLt":{"exs":{{UnixNow + 3}}}"""));
        AssertLeavesAlone(popup);
        Assert.Equal(reported, Reported("analytics").SingleOrDefault(entry => entry.Name.StartsWith("IMS_load"))?.Name);
    }

    [Fact]
    public void ABundleThatComesAfterItsPopupHasGoneIsGivenBack()
    {
        World.Faults.Add(Fault.Delay(Target.Content("Messages/*"), 1));
        var zone = Send("z", Offer());
        OpenOffer(zone).OnBackButtonClicked();
        World.Run(2);
        Assert.Equal((0, false), (Popups.ActivePopupCount, RemoteAssetManager.instance.IsBundleLoaded(zone.Source)));
    }

    [Fact]
    public void OffersFillTheirItemsInEachLayout()
    {
        var two = Selling((Coins500, 0), ($"{Coins500},{Voucher}", 25));
        (string Bundle, string Members, string Texts)[] cases =
        [
            ("offer-three", two, "Three ways to play on, player | 500 | $0.99 | 1000 | x2 | 500 | $1.99 | 25% MORE | Today's specials"),
            ("offer-three", two.Replace(""",{"vae":"p1"}""", ""), "Three ways to play on, player | 500 | $0.99 | Today's specials"),
            ("offer-version-2", two, "500 | $0.99 | 0% | MORE | 500 | 1000 | 2 | $1.99 | 25% | MORE | Two good deals"),
            ("offer-version-1", Selling((Coins500, 5)) + $$""","vLt":{"exs":{{UnixNow + 100L * 365 * 86_400}}}""", "500 | $0.99 | 5% | MORE | Two good deals | 876000:00:00"),
        ];
        foreach (var (bundle, members, texts) in cases)
        {
            ClosePopups();
            var popup = OpenOffer(Send("z", $"{From(bundle)},{members}"));
            AwaitContent();
            Assert.Equal(texts, TextsOf(popup.Node));
        }
    }

    [Fact]
    public void EachMissionMarkFollowsItsOwnItemWhileTheMissionRuns()
    {
        var mission = new Mission(World.Now.UtcDateTime.AddDays(1)) { MissionType = Mission.MissionTypes.PurchaseOnly };
        ModelManager.Instance.SetMission([mission]);
        var popup = OpenOffer(Send("z", $$"""{{From("offer-three")}},{{Selling((Coins500, 0), (Coins500 + """,{"gTe":"BC"}""", 0), (Coins500, 0))}}"""));
        AwaitContent();
        Assert.Equal([false, true, false], Marks());
        World.Skip(TimeSpan.FromDays(2));
        MissionController.MarkExpired(mission);
        Assert.Equal([false, false, false], Marks());

        bool[] Marks() => [.. popup.Node.Find("ItemsHolder")!.Children.Select(item => item.FindDeepChildren("BCIndicator").Any(mark => mark.IsActive))];
    }

    [Fact]
    public void AnOfferThatAClickOpenedIgnoresItsCloseButtonForASecond()
    {
        var popup = OpenOffer(Send("z", Offer()), OpenType.ACTION);
        AwaitContent();
        World.Run(.7);
        Game.Press("closeBtn");
        Assert.False(popup.IsClosing);
        World.Run(.4);
        Game.Press("closeBtn");
        Assert.True(popup.IsClosing);
    }

    /// <summary>A multiplier needs an earlier purchase, and a raffle a list for each outcome.</summary>
    [Fact]
    public void ADrawWithNothingToDrawClosesByItself()
    {
        PutBundle("draw", """<Node><Node name="Version"><Node name="4"/></Node></Node>""");
        var zone = Send("z", $"{From("draw")},{Selling((Coins500, 0))}");
        Popups.ShowRafflePOPopup(AddMode.ShowAndRemove, zone, close_delegate: null);
        World.RunUntil(() => Popups.ActivePopupCount == 0);
        Popups.ShowIMSMGAPPopup(zone, close_delegate: null);
        World.RunUntil(() => Popups.ActivePopupCount == 0);
    }

    [Fact]
    public void AChangedTemplateOnTheServerChangesTheScreen()
    {
        foreach (var text in new[] { "First", "Second" })
        {
            ClosePopups();
            PutBundle("offer-one", $"<Text>{text}</Text>");
            Game.GiveSample("offer-one");
            Ims.TriggerEvent("1", deleteAfterTriggering: false);
            AwaitContent();
            Assert.Equal(text, TextsOf(Popups.GetOpenPopup!.Node));
        }
    }
}
