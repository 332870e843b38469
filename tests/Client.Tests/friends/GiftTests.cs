using System.Reflection;
using System.Text.Json.Nodes;
using cardGames.controllers;
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.facebook;
using common.facebook.models;
using common.models;
using Engine;
using Gallery.friends;
using LocalServer;
using platform;
using rummy;

namespace Client.Tests;

public sealed class GiftTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public GiftTests()
    {
        game = world.Join();
        game.SignIn("Tobias Lindqvist");
    }

    private static SocialController Social => SocialController.Instance;

    private static List<FBRequestData> Waiting => ModelManager.Instance.Social_model.App_Requests;

    private static long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    public void Dispose() => world.Dispose();

    // A request is written as its id, its kind, its sender and its age in minutes; the network lists the newest first.
    [Theory]
    [InlineData("1 G ann 60, 2 G ben 5, 3 G ann 180", "1 2", "")]
    [InlineData("1 G ann 180, 2 G ann 60", "2", "1")]
    [InlineData("1 G ann 1440, 2 G ben 1441", "1", "2")]
    [InlineData("1 X ann 5, 2 - ann 5, 3 G - 5", "", "")]
    [InlineData("1 I ann 5, 2 G ben 5, 3 I eve 5, 4 I joe 5", "2", "3 4")]
    public void RequestsStayOrAreDeleted(string received, string kept, string deleted)
    {
        var network = ListingNetwork.Of(received, world.Now);
        ((FacebookControllerImpl)FacebookController.Instance).Network = (ISocialNetwork)(object)network;
        Social.StartAppRequestCheck();
        world.Run(1);
        Assert.Equal((kept, deleted), (string.Join(' ', Waiting.Select(gift => gift.RequestId)), string.Join(' ', network.Deleted)));
    }

    [Fact]
    public void AnInvitationStaysUntilItsReportHasSucceeded()
    {
        var network = ListingNetwork.Of("1 G ann 5, 2 I eve 5", world.Now);
        ((FacebookControllerImpl)FacebookController.Instance).Network = (ISocialNetwork)(object)network;
        world.Faults.Add(new(Target.Command("addInvitedFriend"), FaultKind.Error) { Number = 704, Times = 1 });
        Social.StartAppRequestCheck();
        world.Run(1);
        Assert.Empty(network.Deleted);
        Assert.Single(game.Host.TakeErrors());
        // A second login takes the place of the first one's poll.
        Social.StartAppRequestCheck();
        world.Run(31);
        Assert.Equal("2", Assert.Single(network.Deleted));
        Assert.Equal(3, network.Asked);
    }

    [Fact]
    public void EachGiftIsPaidOnceWhateverBecomesOfTheClaim()
    {
        Social.StartAppRequestCheck();
        world.RunUntil(() => Waiting.Count == 3);
        var before = Coins;
        world.Faults.Add(new(Target.Command("claimBonus"), FaultKind.Error) { Number = 704, Times = 1 });
        Assert.False(CollectAll());
        Assert.Equal((3, before), (Waiting.Count, Coins));
        world.Run(31);
        Assert.Equal(3, Waiting.Count);

        // The list of a poll still has the gift that is being claimed.
        var gift = Waiting[0];
        world.Faults.Add(Fault.Delay(Target.Command("claimBonus"), 4) with { Times = 1 });
        var paid = new List<bool>();
        Social.CollectGiftBonus(gift, paid.Add);
        Social.StartAppRequestCheck();
        world.Run(1);
        Assert.Equal((2, false), (Waiting.Count, CollectAll()));
        world.Run(5);
        Assert.True(Assert.Single(paid));
        Assert.Equal(before + 1_000, Coins);
        Assert.True(CollectAll());
        Assert.False(CollectAll());
        world.Run(31);
        Assert.Equal((0, before + 3_000), (Waiting.Count, Coins));
        // One gift has been paid, the other is too old.
        world.Backend.Get<SocialGraph>().SendGift(new("Tobias", From: "Zofia", HoursAgo: 25));
        var zofia = SampleAccounts.Friends.First(friend => friend.FirstName == "Zofia").Id;
        Assert.True(game.Ask<bool>(done =>
            BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Gift, senderIds: [gift.Sender_id, zofia], claimedDelegate: (success, _) => done(success))));
        Assert.Equal(before + 3_000, Coins);
    }

    [Fact]
    public void AListOfFriendsThatWasLostIsAskedForAgainAndNobodyIsSaidToHaveAllGifts()
    {
        world.Faults.Add(Fault.Cut(Target.Web(SocialGraph.Path + "/me/friends"), times: 2));
        Social.RequestFacebookSocialData();
        Social.StartAppRequestCheck();
        var popup = RummyPopupManager.Instance.ShowSocialPopup(AddMode.ShowAndRemove, SocialPopup.SocialTab.Send);
        var list = popup.m_app_friends_object.Get<FBListFilterView>()!;
        Assert.True(list.m_loading_holder.Active);
        world.Run(4);
        Assert.NotEmpty(game.Host.TakeErrors());
        Assert.Equal((true, false), (list.m_loading_holder.Active, list.m_empty_message_holder.Active));
        world.Run(61);
        game.Host.TakeErrors();
        Assert.NotEmpty(popup.m_app_friends_holder.Children);
        Assert.False(list.m_loading_holder.Active);

        ModelManager.Instance.Social_model.AppFriends = [];
        popup.BuildDataItems("");
        Assert.Equal((false, true), (list.m_loading_holder.Active, list.m_empty_message_holder.Active));
    }

    [Fact]
    public void AnAwaitedListOfGiftsIsNotCalledEmptyAndWhileOneIsCollectedTheOthersCannotBePressed()
    {
        world.Faults.Add(Fault.Delay(Target.Web(SocialGraph.Path + "/me/apprequests"), seconds: 3));
        Social.StartAppRequestCheck();
        var popup = RummyPopupManager.Instance.ShowSocialPopup(AddMode.ShowAndRemove, SocialPopup.SocialTab.App_requests);
        world.Run(1);
        Assert.False(popup.m_app_requests_object.Get<FBListFilterView>()!.m_empty_message_holder.Active);
        world.Run(3);

        world.Faults.Add(Fault.Delay(Target.Command("claimBonus"), seconds: 3));
        game.Press("Collect");
        world.Run(1);
        Assert.Equal((null, null), (game.Host.FindButton("Collect"), game.Host.FindButton("Collect All")));
        world.Run(3);
        game.Press("Cancel");
        game.Press("Collect All");
        world.RunUntil(() => Waiting.Count == 0);
    }

    [Fact]
    public void GiftsThatHaveGrownTooOldInTheOpenListGoWithoutAClaim()
    {
        Social.StartAppRequestCheck();
        world.RunUntil(() => Waiting.Count == 3);
        world.Sleep(TimeSpan.FromHours(23));
        Assert.Equal((false, 0), (CollectAll(), Waiting.Count));
    }

    [Fact]
    public void TwoGiftsOfAFriendPayTwiceEvenIfTheFirstClaimWasNeverAnswered()
    {
        Social.StartAppRequestCheck();
        world.RunUntil(() => Waiting.Count == 3);
        var (before, friend) = (Coins, Waiting[0].Sender_name);
        world.Faults.Add(Fault.CutAfter(Target.Command("claimBonus")));
        Assert.False(Collect());
        world.Faults.Clear();
        world.Backend.Get<SocialGraph>().SendGift(new("Tobias", From: friend.Split(' ')[0]));
        world.Run(31);
        Assert.True(Collect());
        Assert.Equal(before + 2_000, Coins);

        bool Collect() => game.Ask<bool>(done => Social.CollectGiftBonus(Waiting.Find(gift => gift.Sender_name == friend)!, done));
    }

    [Fact]
    public void TwoPlayersExchangeAGift()
    {
        using var host = new HeadlessHost();
        var friend = world.Join("friend", host: host);
        friend.SignIn("Anouk Verhoef");
        game.Do(() => Social.RequestFacebookSocialData());
        world.Run(1);
        game.Do(() =>
        {
            // She plays now, so she is no longer among those who can be invited.
            var friends = ModelManager.Instance.Social_model.AppFriends;
            Assert.Equal("Anouk Verhoef", friends[0].FullName);
            friends[0].selected = true;
            Social.SendGiftButtonClicked(done: null);
        });
        game.Press("Send");
        friend.Do(() => Social.StartAppRequestCheck());
        world.Run(1);
        friend.Do(() =>
        {
            var gift = Waiting.Find(gift => gift.Sender_name == "Tobias Lindqvist")!;
            Assert.Equal("Tobias sent you free coins! Click to collect!", gift.Message);
            Social.CollectGiftBonus(gift, _ => { });
        });
        var before = friend.Do(() => Coins);
        world.Run(1);
        Assert.Equal(before + 1_000, friend.Do(() => Coins));
    }

    [Fact]
    public void AGiftWhoseAnswerIsLostCanBeSentAgainAndArrivesOnce()
    {
        Social.RequestFacebookSocialData();
        world.RunUntil(() => ModelManager.Instance.Social_model.AppFriends.Count > 0);
        var friend = ModelManager.Instance.Social_model.AppFriends[0];
        friend.selected = true;
        world.Faults.Add(Fault.CutAfter(Target.Web(SocialGraph.Path + "/me/apprequests"), times: 1));
        Social.SendGiftButtonClicked(done: null);
        game.Press("Send");
        world.Run(1);
        var arrived = GiftsTo(friend.user_id!);
        game.Press("Try again");
        world.Run(1);
        Assert.DoesNotContain(friend, ModelManager.Instance.Social_model.AppFriends);
        Assert.Null(game.Host.Root.GetBelow<RequestDialog>());
        // The same gift, because the friend may have been paid for it meanwhile.
        Assert.Equal(Assert.Single(arrived), Assert.Single(GiftsTo(friend.user_id!)));
        world.Sleep(TimeSpan.FromHours(24));
        // He gives one in return.
        Assert.Single(GiftsTo(SampleAccounts.Social.First(account => account.FirstName == "Tobias").Id), gift => gift.Sender == friend.user_id);

        List<(string Id, string Sender)> GiftsTo(string account) =>
            world.Backend.Run(() => world.Backend.Get<SocialGraph>().GiftsTo(account, since: world.Now - TimeSpan.FromHours(1)).ToList());
    }

    [Fact]
    public void WhatArrivesAfterASignOutBelongsToNobody()
    {
        Social.RequestFacebookSocialData();
        Social.StartAppRequestCheck();
        Social.StopAppRequestCheck();
        world.Run(40);
        Assert.Equal((0, 0), (Waiting.Count, ModelManager.Instance.Social_model.AppFriends.Count));
    }

    [Fact]
    public void WithoutThePermissionForFriendsThereIsNoPopup()
    {
        var signIns = world.Backend.Get<SignIns>();
        foreach (var refuses in new[] { true, false })
        {
            FacebookController.Instance.Logout();
            signIns.RefusesFriends = true;
            game.SignIn("Tobias Lindqvist");
            signIns.RefusesFriends = refuses;
            Social.ShowSocialPopup(AddMode.ShowAndRemove);
            world.Run(1);
            // Another account's friends and gifts would be no use to this player.
            Assert.Null(game.Host.FindButton("Anouk Verhoef"));
            game.Press("Tobias Lindqvist");
            world.Run(3);
            Assert.Equal(refuses ? (false, 0) : (true, 50), (PopupManager.Instance.IsPopupShown, ModelManager.Instance.Social_model.AppFriends.Count));
        }
    }

    private bool CollectAll() => game.Ask<bool>(Social.CollectAllGiftsClicked);

    /// <summary>A signed-in account with these requests, which keeps them whatever is deleted.</summary>
    public class ListingNetwork : DispatchProxy
    {
        private string requests = "";

        public List<string> Deleted { get; } = [];

        public int Asked { get; private set; }

        public static ListingNetwork Of(string received, DateTimeOffset now)
        {
            var entries = received.Split(", ").Select(text => text.Split(' ')).Select(parts => new JsonObject
            {
                ["id"] = parts[0],
                ["data"] = parts[1] == "-" ? null : $$"""{"type":"{{parts[1]}}","userId":1}""",
                ["from"] = parts[2] == "-" ? null : new JsonObject { ["id"] = parts[2], ["name"] = parts[2] },
                ["created_time"] = now.AddMinutes(-int.Parse(parts[3])).ToString("O"),
            });
            var network = (ListingNetwork)(object)Create<ISocialNetwork, ListingNetwork>();
            network.requests = new JsonObject { ["data"] = new JsonArray([.. entries]) }.ToJsonString();
            return network;
        }

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            if (targetMethod!.Name != nameof(ISocialNetwork.Graph))
                return targetMethod.ReturnType == typeof(bool) ? true : null;
            var isList = (HttpMethod)args![1]! == HttpMethod.Get;
            if (isList)
                Asked++;
            else
                Deleted.Add((string)args[0]!);
            ((Action<SocialResult?>)args[2]!)(new(isList ? requests : "{}"));
            return null;
        }
    }
}
