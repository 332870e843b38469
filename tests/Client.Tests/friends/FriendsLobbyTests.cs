using cardGames.controllers;
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using Engine;
using LocalServer;
using rummy;
using rummy.controllers;

namespace Client.Tests;

/// <summary>Through the real login and lobby.</summary>
public sealed class FriendsLobbyTests : IDisposable
{
    private readonly TestWorld world = new();

    public FriendsLobbyTests() => world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    private static SocialModel Friends => ModelManager.Instance.Social_model;

    private static long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    private static long CoinBox => Popups.Lobby_coins_balance!.Amount;

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AFriendsCodePaysTheNewPlayerAndThenTheFriend(bool byLink)
    {
        var game = world.Launch(configure: platform => byLink ? platform with { LaunchUrl = "rummy://kavrels?iNTn=FRIEND" } : platform);
        if (byLink)
        {
            // It lasts longer than the game repeats a claim.
            world.Faults.Add(Fault.Cut(Target.Command("claimBonus")));
            game.RunToLobby();
            world.Run(20);
            world.Faults.Clear();
        }
        game.RunToLobby();
        if (!byLink)
        {
            var popup = Open(SocialPopup.SocialTab.Invite);
            game.Press("A friend's code");
            popup.m_redeemInputField.Text = "zzzzzz";
            game.Press("Claim");
            world.Run(1);
            game.Press("OK");
            // The field can be written in again at once.
            popup.m_redeemInputField.Text = "";
            game.Host.Type("FRIEND");
            game.Host.PressKey(KeyCode.Enter);
        }
        world.RunUntil(() => Popups.GetOpenPopup is ReferRedeemBonusPopup);
        world.Run(1);
        var reward = (ReferRedeemBonusPopup)Popups.GetOpenPopup!;
        Assert.Equal((byLink ? "WELCOME!" : "CONGRATULATIONS", !byLink), (reward.m_titleText.Content, reward.m_closeButton.Node.Active));
        Assert.Equal(25_000, CoinBox);
        game.Press(byLink ? "Collect" : "Invite friends");
        world.RunUntil(() => !reward.IsAlive());
        Assert.Equal((30_000, 30_000), (Coins, CoinBox));
        // The popup that follows offers no code any more.
        Assert.Equal(!byLink, Popups.GetOpenPopup is SocialPopup { m_invite_subtabs_box.Active: false });

        using var host = new HeadlessHost();
        var friend = world.Launch(SamplePlayer.Device, host: host).RunToLobby();
        world.RunUntil(() => friend.Do(() => Popups.GetOpenPopup is ReferRedeemBonusPopup), gameSeconds: 60);
        friend.Do(() => Assert.Equal("Your friend joined the game!", ((ReferRedeemBonusPopup)Popups.GetOpenPopup!).m_descriptionText.Content));
        var before = friend.Do(() => Coins);
        world.Run(1);
        friend.Press("Collect");
        world.RunUntil(() => friend.Do(() => Coins) == before + 5_000);
    }

    [Fact]
    public void AfterTheLastPaidFriendNothingPromisesCoinsForAnother()
    {
        world.Launch(SamplePlayer.Device).RunToLobby().Dispose();
        for (var friend = 0; friend < 5; friend++)
            world.Backend.Get<Invitations>().AddFriendOf(1001);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.RunUntil(() => Popups.GetOpenPopup is ReferRedeemBonusPopup);

        game.Press("Collect");
        world.RunUntil(() => Popups.GetOpenPopup is SocialPopup);

        Assert.True(((SocialPopup)Popups.GetOpenPopup!).m_referBonusDisabledSelectionDisplayHolder.Node.IsActive);
        Assert.False(LobbyController.Instance.LeftPanel!.m_InviteFriendBtn_Half.Active);
        Assert.Contains(game.Host.Root.AllBelow<Text>(onlyActive: true), text => text.Content == "social hub");
    }

    [Fact]
    public void APlayerConnectsSendsGiftsAndCollectsTheOthers()
    {
        var game = world.Launch().RunToLobby();
        var popup = Open(SocialPopup.SocialTab.Send);
        Assert.True(popup.m_invite_object.Get<Group>()!.Opacity == 1);
        popup.GiftClicked();
        foreach (var choice in new[] { "Cancel", "Tobias Lindqvist" })
        {
            game.Press("Facebook");
            world.Run(.5);
            game.Press(choice);
            world.Run(4);
        }
        Assert.True(popup.IsAlive());
        Assert.Equal((3, 3), (Friends.App_Requests.Count, popup.m_app_request_holder.Children.Count));

        var before = Coins;
        game.Press("Collect");
        world.Run(1);
        game.Press("Cancel");
        Assert.Equal((2, before + 1_000, before + 1_000), (Friends.App_Requests.Count, Coins, CoinBox));
        // The list is fetched anew when the gifts in return have gone.
        popup.SendClicked();
        game.Press("SelectAll");
        popup.GiftClicked();
        game.Press("Collect All");
        world.Run(1);
        world.Faults.Add(Fault.Delay(Target.Web(SocialGraph.Path + "/me/friends*"), seconds: 6, times: 1));
        game.Press("Send");
        world.Run(4);
        // The two who got a gift back have left the list for a day.
        Assert.Equal(48, Friends.AppFriends.Count);
        world.Run(4);
        Assert.All(Friends.AppFriends, friend => Assert.True(friend.selected));
        popup.SendClicked();
        game.Press("SelectAll");
        Assert.Equal((0, before + 3_000, before + 3_000), (Friends.App_Requests.Count, Coins, CoinBox));
        Assert.Equal(48, Friends.AppFriends.Count);

        popup.SendClicked();
        popup.m_app_friends_object.GetBelow<FBListFilterView>()!.m_filter_object.Text = "ILSE";
        world.Run(3);
        Assert.Equal(5, popup.m_app_friends_holder.AllBelow<FBFriendItemView>().Count(row => row.Node.Active));
        popup.m_app_friends_holder.GetBelow<FBFriendItemView>()!.BT_Clicked();
        popup.m_send_gifts_button.Click();
        world.Run(1);
        game.Press("Send");
        world.Run(3);
        Assert.Equal((47, ""), (Friends.AppFriends.Count, popup.m_app_friends_object.GetBelow<FBListFilterView>()!.m_filter_object.Text));
        // A start asks for the friends before it knows the player. Their list comes after his login, but before his flags, for which whoever has played waits.
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.EndMatch(new(MatchOutcome.Lost, "G", BuyIn: 0)));
        game.Dispose();
        world.Faults.Add(Fault.Delay(Target.Web(SocialGraph.Path + "/me/friends*"), seconds: 2, times: 1));
        world.Faults.Add(Fault.Delay(Target.Command("clientcache/getAll"), seconds: 4, times: 1));
        world.Launch().RunToLobby();
        world.RunUntil(() => Friends.AppFriends.Count == 47);
        world.Skip(TimeSpan.FromHours(25));
        SocialController.Instance.RequestFacebookSocialData();
        world.RunUntil(() => Friends.AppFriends.Count == 50);
    }

    private static SocialPopup Open(SocialPopup.SocialTab tab) => Popups.ShowSocialPopup(AddMode.ShowAndRemove, tab);
}
