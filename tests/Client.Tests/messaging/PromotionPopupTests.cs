using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.controllers;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.controllers;
using common.ims.model;
using common.ims.views;
using Engine;
using LocalServer;
using rummy.models;

namespace Client.Tests;

public sealed class PromotionPopupTests : MessageRun
{
    private const string OfferPicture = """ "src":"Messages/pictures/offer.svg" """;

    [Fact]
    public void APictureIsFilledOnceWheneverItComesAndAClickActsOnce()
    {
        var zone = Send("z", OfferPicture + ""","acn":{"id":29},"trg":{"iEe":1,"cEe":1} """);
        World.Faults.Add(Fault.Delay(Target.Content("Messages/pictures/*"), 1, times: 1));

        // The first picture comes late; the second is on the disk, and there before its popup is shown.
        foreach (var times in new[] { 1, 2 })
        {
            var popup = OpenPicture(zone);
            Popups.ShowMessagePopup("Above", AddMode.ShowAndKeep);
            World.Run(1.2);
            Popups.HidePopup();
            Game.Press("NoTemplateButton");
            Assert.Equal((times, times, 700), (Reported("impression").Count, Reported("click").Count, popup.popupImage.NativeSize.Width));
            ClosePopups();
        }
    }

    [Theory]
    [InlineData("broken")]
    [InlineData("silent")]
    [InlineData("ended")]
    public void APictureThatCannotGoOnClosesItselfAndNotThePopupAboveIt(string trouble)
    {
        if (trouble != "ended")
            World.Faults.Add(new(Target.Content("Messages/pictures/*"), trouble == "silent" ? FaultKind.Silence : FaultKind.Damage));
        var popup = OpenPicture(Send("z", $$"""{{OfferPicture}},{{Selling((Coins500, 20))}},"vLt":{"exs":{{UnixNow + 3}}}"""));
        AssertLeavesAlone(popup);
    }

    [Fact]
    public void ActionTemplateAndCloseTypeChooseWhatLiesOverAPicture()
    {
        var one = Selling(($"{Voucher},{Coins500}", 20));
        (string Members, string Texts, bool BackCloses)[] cases =
        [
            (one, "500 | 20% | MORE | $0.99", true),
            (one + $$""","tId":"T1","cBn":"L","vLt":{"iVe":1,"exs":{{UnixNow + 100L * 365 * 86_400}}}""", "<b>500</b> | 20% | MORE | 1000 | 2 | Only $0.99 | 876000:00:00 | No, thanks", true),
            (one + ""","tId":"L1","cBn":"N" """, "Get <size=85><b>500</b></size> for <size=60>$0.99 | Buy", false),
            (one + ""","tId":"??" """, "", true),
            (Selling((Coins500, 5), (Voucher, 9)), "5% | MORE | <b>500</b> | $0.99 | 9% | MORE | <b>500</b> | 1000 | 2 | $1.99", true),
            (""" "acn":{"id":36},"dCt":{"cot":[{"gds":1500}]} """, "1,500 | Collect", true),
            (""" "acn":{"id":39},"tId":"B7","cBn":"W","dCt":{"cot":[{"cot":12000}]} """, "Only  12,000 | Buy", false),
        ];
        foreach (var (members, texts, backCloses) in cases)
        {
            ClosePopups();
            var popup = OpenPicture(Send("z", $"{OfferPicture},{members}"));
            AwaitContent();
            var shown = TextsOf(popup.Node);
            popup.OnBackButtonClicked();
            Assert.Equal((texts, backCloses), (shown, popup.IsClosing));
        }
    }

    [Fact]
    public void AGiftThatIsTappedTwiceDuringASlowAnswerIsGivenOnce()
    {
        World.Backend.Get<Messages>().Sample = "picture-bonus";
        Game.LogIn();
        OpenPicture(Ims.FindIZoneById("picture-gift")!);
        AwaitContent();
        World.Faults.Add(Fault.Delay(Target.Command("claimDynamicBonus"), 2));
        var claims = 0;
        BonusController.Instance.BonusClaimed += () => claims++;
        Game.Press("Collect");
        // The button itself rests for 1.5 seconds.
        World.Run(1.7);
        Game.Host.Click(Game.Host.Input.Pointer.PressPosition);
        World.RunUntil(() => Popups.GetOpenPopup is GeneralBonusPopup);
        World.Run(8);
        Assert.Equal((1, false), (claims, Popups.IsPopupShown));
    }

    [Fact]
    public void TablesShowTheirTermsInBothLayouts()
    {
        const string Rounds = """ "wTe":"R","nRds":3,"tPts":0,"sGVt":"R" """;
        const string Scale = """ "sSTs":[{"td":10,"mr":1},{"td":30,"mr":2}],"sGVt":"R" """;
        const string Wild = """ "wTe":"P","tPts":40,"sGVt":"W","c4Ps":1500 """;
        (string Bundle, string Terms, string Texts)[] cases =
        [
            ("tables-version-1", Rounds, "3 Rd | Play | 20K"),
            ("tables-version-1", Wild, "40 Pt | + | 1500 | per Pt | Play | 20K"),
            ("room-oklahoma", Rounds, "3 Rd | Play | 20K"),
            ("room-oklahoma", Wild, "40 Pt | + | 1500 | per Pt | Play | 20K"),
            ("room-oklahoma", Scale + ""","wTe":"P","tPts":20""", "20 Pt | 2x | Play | 20K"),
            ("room-oklahoma", Scale + ""","wTe":"P","tPts":1""", "Fast | 2x | Play | 20K"),
            ("room-oklahoma", """ "wTe":"P","tPts":20,"sGVt":"T" """, "Fast | Play | 20K"),
        ];
        foreach (var (bundle, terms, texts) in cases)
        {
            ClosePopups();
            Assert.Equal(texts, TextsOf(OpenTables(bundle, $""" "bICns":20000,{terms}""").Node.Find("OT_Rummy")!));
        }
    }

    [Fact]
    public void TablesFollowTheirVouchersAndBadgesAndLeaveTheirEvents()
    {
        const string Terms = """ "wTe":"P","tPts":20,"sGVt":"R","bICns": """;
        BonusController.Instance.AddGoods(CardGamesCommManager.Parser.ParseGoodsList([JsonNode.Parse(Voucher)]));
        Assert.Empty(Host.FindLeaks(() =>
        {
            OpenTables("room-oklahoma", Terms + 1_000);
            ClosePopups();
        }));

        var tables = OpenTables("room-oklahoma", Terms + 20_000, Terms + 1_000).Node.Find("OT_Rummy")!;
        Assert.Equal("20 Pt | Play | 20K | 20 Pt | Play | 1000 | 1000 | 2", TextsOf(tables));
        var group = ModelManager.Instance.Vouchers.Single(vouchers => vouchers.VouchersValue == 1_000);
        group.Vouchers.ToList().ForEach(voucher => group.RemoveVoucherById(voucher.Id));
        SampleFooter.SetQuest(percent: 40, secondsLeft: 600);
        World.Run(.1);
        Assert.Equal("20 Pt | 3x | Play | 20K | 20 Pt | 1x | Play | 1000", TextsOf(tables));
        Assert.Equal(0, tables.Find("QuestBoostPlaceholder")!.X);
    }

    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "Quests/felt.svg")]
    public void OnlyAQuestsTableBringsItsFelt(bool isOfQuest, string felt)
    {
        const string Table = """{"tId":"7","gId":"G","gVt":"K","mLl":1,"wTe":"P","tPts":20,"sGVt":"R","bICns":100}""";
        var zone = Send("z", $$"""{{From("tip")}},"acn":{"id":17},"dCt":{"cot":[{{Table}}]} """);
        zone.QuestTableGraphic = "Quests/felt.svg";
        var tables = new Node(Host.Root, "Tables").Add<IMSOpenTablePopup>();
        tables.SetData(zone, user: null, isOfQuest);
        tables.ButtonClicked(0);
        Assert.Equal(felt, RummyModelManager.Instance.GetSingleRummyMatch("7")!.OverideTableGraphic);
    }

    [Fact]
    public void AnItemIsSoldUnlessThePlayerHasAllOfIt()
    {
        const string Had = """{"gTe":"I","id":4101}""";
        ModelManager.Instance.Inventory.AddItem("4101");
        foreach (var (goods, isOwned) in new[] { (Had, true), (Had + """,{"gTe":"I","id":4102}""", false), ($"{Had},{Voucher}", false) })
        {
            ClosePopups();
            var popup = Popups.ShowIMSAPOPopup(AddMode.ShowAndRemove, Send("z", $"{From("offer-items")},{Selling((goods, 0))}"), close_delegate: null);
            AwaitContent();
            Assert.Equal((isOwned, !isOwned), (popup.Node.Find("Owned")!.IsActive, popup.Node.Find("Button")!.IsActive));
        }
        Host.TakeErrors();
    }

    [Fact]
    public void AGiftsButtonActsOnce()
    {
        var zone = Send("z", $$"""{{From("gift")}},"acn":{"id":29},"trg":{"cEe":1},"dCt":{"cot":[{"gLt":[{{Coins500}}]}]} """);
        Popups.ShowBonusIMSPopup(AddMode.ShowAndRemove, zone, close_delegate: null);
        Game.Press("Collect");
        Game.Press("Collect");
        Assert.Single(Reported("click"));
    }

    [Fact]
    public void AnInterstitialPlaysOnceAndClosesItsOwnPopup()
    {
        Popups.ShowImsInterstitialPopup(AddMode.ShowAndRemove, iZone: null, close_delegate: null);
        World.RunUntil(() => Popups.ActivePopupCount == 0);
        Assert.Equal("No interstitial available", Assert.Single(Host.TakeErrors()).Text);

        VideoAdController.Instance.InitInterstitials(ModelManager.Instance.GetUser()!);
        World.RunUntil(() => VideoAdController.Instance.InterstitialsAreAvailable);
        var popup = Popups.ShowImsInterstitialPopup(AddMode.ShowAndRemove, Send("z", """ "trg":{"iEe":1} """), close_delegate: null);
        var cover = Popups.ShowMessagePopup("Above", AddMode.ShowAndKeep);
        World.RunUntil(() => !popup.IsAlive());
        World.Run(.5);
        Assert.Equal((cover, 1), (Popups.GetOpenPopup, Reported("impression").Count));
    }

    [Fact]
    public void AVideoStandsStillInTheBackgroundAndOneThatIsMissingCloses()
    {
        var popup = OpenVideo(videoUrl: null);
        World.RunUntil(() => !popup.m_loader.Active);
        var clip = popup.m_player.Node.GetBelow<Animator>()!;
        foreach (var isMinimised in new[] { true, false })
        {
            Host.SetMinimised(isMinimised);
            World.Step();
            var before = clip.Progress;
            World.Run(.2);
            Assert.Equal(isMinimised, clip.Progress == before);
        }

        ClosePopups();
        OpenVideo("../unknown");
        World.RunUntil(() => Popups.ActivePopupCount == 0);
        Host.TakeErrors();

        IMSVideoPopup OpenVideo(string? videoUrl)
        {
            var video = Host.Templates.Open<IMSVideoPopup>(Popups.m_popups.Node);
            video.Init(videoUrl, Send("z", """ "oPs":{"videoUrl":"a-run"} """));
            Popups.AddPopup(video.Node, AddMode.ShowAndRemove);
            return video;
        }
    }

    [Fact]
    public void ATableThatCannotBeReadLeavesTheOffer()
    {
        string[] offers = [.. new[] { ("7", 500), ("x", 700), ("8", 20_000) }.Select(table =>
            $$"""{"tId":"{{table.Item1}}","gId":"G","gVt":"K","wTe":"P","sGVt":"R","tPts":20,"bICns":{{table.Item2}}}""")];
        Popups.ShowIMSOpenTablePopup(AddMode.ShowAndRemove, Send("z", $$"""{{From("room-oklahoma")}},"dCt":{"cot":[{{string.Join(',', offers)}}]} """), close_delegate: null);
        AwaitContent();
        Assert.Equal("20 Pt | Play | 500 | 20 Pt | Play | 20K", TextsOf(Popups.GetOpenPopup!.Node.Find("OT_Rummy")!));
    }

    private static IMSTemplatePopup OpenPicture(IMSInteractionZone zone) => Popups.ShowIMSTemplatePopup(AddMode.ShowAndRemove, zone, close_delegate: null);

    private IMSOpenTablePopup OpenTables(string bundle, params string[] terms)
    {
        var tables = terms.Select(members => $$"""{"tId":"7","gId":"G","gVt":"K","mLl":1,{{members}}}""");
        var popup = Popups.ShowIMSOpenTablePopup(AddMode.ShowAndRemove, Send("z", $$"""{{From(bundle)}},"dCt":{"cot":[{{string.Join(',', tables)}}]} """), close_delegate: null);
        AwaitContent();
        return popup;
    }
}
