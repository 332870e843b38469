using common.facebook;
using common.facebook.models;
using LocalServer;
using platform;

namespace Client.Tests;

public sealed class SocialNetworkTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public SocialNetworkTests()
    {
        game = world.Join();
        Facebook.InitFB(() => { }, askForUserFriendsPermission: false);
        Facebook.Login(_ => { });
        game.Press("Tobias Lindqvist");
        world.RunUntil(Facebook.IsLoggedIn);
    }

    private static FacebookController Facebook => FacebookController.Instance;

    public void Dispose() => world.Dispose();

    [Fact]
    public void AProfileThatCannotBeReadSignsThePlayerOut()
    {
        Assert.True(ReadProfile());
        Assert.Equal(("100002", "Tobias Emil Lindqvist", "M"), (Facebook.UserFacebookData!.user_id, Facebook.UserFacebookData.FullName, Facebook.UserFacebookData.gender));
        world.Faults.Add(Fault.Damage(Target.Web("/social/me")));
        Assert.Equal((false, false, null), (ReadProfile(), Facebook.IsLoggedIn(), Facebook.UserFacebookData));
        Assert.Empty(Friends());
        Assert.Single(game.Host.TakeErrors());
    }

    [Fact]
    public void AProfileWithAnOddPictureStillLetsTheLoginGoOn()
    {
        ((FacebookControllerImpl)Facebook).Network = FixedNetwork.Answering(new("""{"id":"7","picture":"7.png"}"""));
        Assert.True(ReadProfile());
    }

    [Fact]
    public void APermissionIsAddedToThoseOfTheSignIn()
    {
        const string Wanted = FacebookController.Permissions.USER_FRIENDS;
        Assert.False(Facebook.CheckPermission(Wanted));
        var granted = new List<bool>();
        foreach (var press in new[] { "Cancel", "Tobias Lindqvist" })
        {
            Facebook.GrantPermission(Wanted, granted.Add);
            game.Press(press);
            world.Run(.2);
        }
        Assert.Equal([false, true], granted);
        Assert.True(Facebook.CheckPermission("email"));
    }

    [Fact]
    public void ListsArriveOrLeaveTheCallerWithItsOldOnes()
    {
        List<FBRequestData> Requests() => game.Ask<List<FBRequestData>>(done => Facebook.GetUserAppRequests(done.Invoke));
        var friends = Friends();
        int SendGifts(string answer) => game.Ask<int>(done =>
        {
            Facebook.SendGiftToFriends("Tobias", [friends[0].user_id!, friends[1].user_id!], done);
            game.Press(answer);
        });
        Assert.Equal(50, friends.DistinctBy(friend => friend.FullName).Count());
        var invitable = game.Ask<List<FacebookData>>(done => Facebook.GetUserInviteFriends(done.Invoke))[0];
        Assert.NotNull(game.Ask<SocialPicture>(done => Facebook.GetInviteFriendPicture(invitable.user_id!, invitable.image_url!, done.Invoke)).Image);
        Assert.Equal((0, 2), (SendGifts("Cancel"), SendGifts("Send")));
        var gift = Requests()[0];
        Assert.Equal(("Ilse Adeyemi", 2), (gift.Sender_name, (int)(world.Now.UtcDateTime - gift.Create_time).TotalHours));
        Assert.True(game.Ask<bool>(done => Facebook.DeleteAppRequest(gift.RequestId, done)));
        Assert.Equal(["Amadou Brandt", "Noor Castell"], Requests().Select(request => request.Sender_name));

        foreach (var kind in new[] { FaultKind.Damage, FaultKind.Missing, FaultKind.Silence })
        {
            world.Faults.Add(new(Target.Web("/social/me/friends"), kind) { Times = 1 });
            Facebook.GetUserAppFriends(_ => Assert.Fail("A failed list must not replace the old one."));
            world.Run(11);
            Assert.DoesNotContain("must not", Assert.Single(game.Host.TakeErrors()).Text);
        }
    }

    [Fact]
    public void PicturesAreCachedWithinALimitAndMissingOnesAreTheDefault()
    {
        bool IsCached(string id)
        {
            var came = false;
            Facebook.GetUserPicture(id, 16, 16, useCache: false, _ => came = true);
            return came;
        }
        ReadProfile();
        Assert.All(["100003", "100004", "nobody"], id => Assert.Equal((SocialPicture.Default, false), (Picture(id), IsCached(id))));
        string[] ids = ["100002", "100001", .. SampleAccounts.Friends.Select(friend => friend.Id)];
        Assert.All(ids, id => Assert.Equal(16, Picture(id).Image!.Width));
        Assert.Equal(["100001"], ids.Where(id => !IsCached(id)));
        ReadProfile();
        Assert.False(IsCached("100002"));
    }

    [Fact]
    public void ValuesFromOutsideCannotChangeWhatIsAskedFor()
    {
        Assert.All(["100001/picture?x=", "100001/picture#", "x/../100001", ".."], id => Assert.Equal(SocialPicture.Default, Picture(id)));
        Facebook.FBBaseUrl = "https://canvas.example";
        Assert.True(game.Ask<bool>(done => Facebook.Share("win", "Gin & tonic", "a=b", "https://art.example/a.png?v=1", done)));
        Assert.Equal("https://canvas.example/og/og_share.php?title=Gin%20%26%20tonic&desc=a%3Db&type=win&image=https%3A%2F%2Fart.example%2Fa.png%3Fv%3D1",
            world.Backend.Get<SocialGraph>().LastSharedLink);
    }

    [Theory]
    [InlineData(null, false, "False False False ")]
    [InlineData("completed", true, "False True False ")]
    [InlineData("failed", false, "False False False ")]
    [InlineData("initiated", false, "False False True ")]
    [InlineData("completed", false, "True False False 77")]
    public void OnlyACompletedPaymentIsASuccess(string? status, bool cancelled, string outcome)
    {
        if (status != null)
            ((FacebookControllerImpl)Facebook).Network = FixedNetwork.Answering(new($$"""{"status":"{{status}}","payment_id":77}""", Cancelled: cancelled));
        Assert.Equal(outcome, game.Ask<string>(done =>
            Facebook.PurchaseItem("coins", "token", "1", null, (success, canceled, late, id, _) => done($"{success} {canceled} {late} {id}"))));
        Assert.Equal(status == null ? 1 : 0, game.Host.TakeErrors().Count);
    }

    private bool ReadProfile() => game.Ask<bool>(done => Facebook.GetUserDetails(done.Invoke));

    private List<FacebookData> Friends() => game.Ask<List<FacebookData>>(done => Facebook.GetUserAppFriends(done.Invoke));

    private SocialPicture Picture(string id) => game.Ask<SocialPicture>(done => Facebook.GetUserPicture(id, 16, 16, useCache: true, done.Invoke));

    /// <summary>Gives one result to every call, for answers that the local network never gives.</summary>
    public class FixedNetwork : System.Reflection.DispatchProxy
    {
        private SocialResult? result;

        public static ISocialNetwork Answering(SocialResult result)
        {
            var network = Create<ISocialNetwork, FixedNetwork>();
            ((FixedNetwork)network).result = result;
            return network;
        }

        protected override object? Invoke(System.Reflection.MethodInfo? targetMethod, object?[]? args) => ((Delegate)args![^1]!).DynamicInvoke(result);
    }
}
