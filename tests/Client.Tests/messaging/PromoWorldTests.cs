using System.Numerics;
using cardGames;
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.ims;
using common.ims.views;
using Engine;
using LocalServer;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The lobby opens on its promotional world.</summary>
public sealed class PromoWorldTests : IDisposable
{
    private readonly TestWorld world = new(seed: 7);
    private readonly TestGame game;

    public PromoWorldTests()
    {
        world.Backend.Get<PromoWorlds>().OpensLobby = true;
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemovePopups();
        world.RunUntil(() => Room.Node.Find("Button_1") != null);
        world.Run(1);
    }

    private static LobbyMainPanelView Panel => LobbyMainPanelView.Instance!;

    private static PromoWorldView Room => Panel.worldViews.OfType<PromoWorldView>().First();

    private static string Shown => Panel.worldViews[Panel.GetSwipe().currentWorld].World.GetID()!;

    public void Dispose() => world.Dispose();

    private static Vector2 MiddleOf(string part) => Room.Node.Find(part)!.Middle;

    [Theory]
    [InlineData("Button_2")]
    [InlineData("Item_1")]
    public void ADragOnACardMovesTheLobbyAndSitsDownNowhere(string part)
    {
        Assert.Equal("R1", Shown);
        game.Host.Drag(MiddleOf(part), MiddleOf(part) - new Vector2(200, 0));
        world.Run(1);
        Assert.NotEqual("R1", Shown);
        Assert.Equal(0, PopupManager.Instance.ActivePopupCount);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATapOrEnterSitsDownAtTheCardsOwnTable(bool byKey)
    {
        var table = IMSController.Instance.BannersByLocations["R1"][0].DynamicContent.Content[1]["tId"]!.ToString();
        if (byKey)
        {
            game.Host.Input.Select(Room.Node.Find("Button_2"));
            game.Host.PressKey(KeyCode.Enter);
        }
        else
        {
            game.Host.Click(MiddleOf("Button_2"));
        }
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is SearchingForPlayerPopup);
        world.RunUntil(() => RummyModelManager.Instance.ActiveRummyMatch != null);
        Assert.Equal(table, RummyModelManager.Instance.ActiveRummyMatch!.GetID());
    }

    [Fact]
    public void TheJackpotLeadsToTheContestsAndAPageOfTheCarouselToTheRaffle()
    {
        game.Host.Click(game.Host.Root.Find("LR4")!.Middle);
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is ContestsPopupView);
        PopupManager.Instance.RemovePopups();
        var carousel = game.Host.Root.GetBelow<IMSRotatingBannerView>()!;
        world.RunUntil(() => carousel.CurrentBanner?.Model?.Id == "raffle-banner");
        world.Run(1);
        game.Host.Click(carousel.Node.Middle);
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is RafflePOPopup);
    }

    [Fact]
    public void BadgesFollowTheirDataAndEndWithTheWorld()
    {
        Assert.Equal((3, 3), (Seals("Contest_Icon"), Seals("DailyMission_Icon")));
        var group = ModelManager.Instance.Vouchers.Find(group => group.VouchersValue == 5_000)!;
        Assert.Equal(1, Vouchers());
        CardGamesVoucherController.Instance.UseVoucher(group.Vouchers[0].Id);
        Assert.Equal(0, Vouchers());

        ModelManager.Instance.ContestsLists.Clear();
        ModelManager.Instance.ContestsLists.FireContestsDataChangedEvent();
        Assert.Equal(0, Seals("Contest_Icon"));
        ModelManager.Instance.DailyMissions![0].Status = MissionController.MissionStatus.Expired;
        MissionController.Instance.ValidateMissionActiveForLobby(null);
        Assert.Equal(0, Seals("DailyMission_Icon"));
        // Badges whose world is replaced must not go on listening.
        var banner = Room.Node.GetBelow<IMSBannerView_v2>()!;
        Assert.Empty(game.Host.FindLeaks(() =>
        {
            banner.DeleteChildren();
            banner.UpdateView();
            world.RunUntil(() => Room.Node.Find("Button_1") != null);
        }, times: 2));
        // The Game Room makes its offers only when their rows are chosen, and no event takes the seals of an ended mission away again.
        CardGamesPopupManager.Instance.ShowVariantRoom(AddMode.ShowAndRemove, close_delegate: null);
        List<Node> holders = [];
        world.RunUntil(() => (holders = PopupManager.Instance.GetOpenPopup!.Node.FindDeepChildren("DailyMission_Icon")).Count > 0);
        world.Run(.5);
        Assert.DoesNotContain(holders, holder => holder.Active);

        static int Seals(string name) => Room.Node.FindDeepChildren(name).Count(holder => holder.Active);
        static int Vouchers() => Room.Node.AllBelow<VoucherView>(onlyActive: true).Count();
    }
}
