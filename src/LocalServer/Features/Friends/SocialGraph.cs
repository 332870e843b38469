using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>Plays the social network: profiles, pictures, friends, gifts and invitations. All but the pictures need the token of a sign-in.</summary>
public sealed partial class SocialGraph : Feature
{
    public const string Path = "/social";

    private const int UsualPictureSize = 200;

    private sealed record Deletion(string? Id);

    private sealed record Story(string? Link);

    /// <summary>The link that was shared last, since the server's start.</summary>
    public string? LastSharedLink { get; private set; }

    public override void Map(WebRoutes web)
    {
        web.Get(Path + "/me", (HttpRequest request) => Describe(Me(request)));
        web.Get(Path + "/me/friends", (HttpRequest request, int? limit) => ListOf(FriendsOf(Me(request)), limit, withPictures: false));
        web.Get(Path + "/me/invitable_friends", (HttpRequest request, int? limit) => ListOf(InvitableOf(Me(request)), limit, withPictures: true));
        web.Get(Path + "/me/apprequests", (HttpRequest request) => new { data = RequestsOf(Me(request)).Select(Describe).ToList() });
        web.Post(Path + "/me/apprequests", Send);
        web.Post(Path + "/me/feed", Share);
        web.Post(Path + "/deletions", Delete);
        web.Get(Path + "/{id}/picture", PictureOf);
    }

    private static object Describe(SampleAccount account, bool withPicture = false) => new
    {
        id = account.Id,
        first_name = account.FirstName,
        middle_name = account.MiddleName,
        last_name = account.LastName,
        email = account.Email,
        gender = account.Gender,
        picture = withPicture ? new { data = new { url = $"{account.Id}/picture" } } : null,
    };

    private static IResult PictureOf(string id, int? width, int? height) =>
        SampleAccounts.Social.Concat(SampleAccounts.Friends).Concat(SampleAccounts.Invitable).FirstOrDefault(account => account.Id == id)?.Picture switch
        {
            PictureKind.Photo => Results.Bytes(SamplePhotos.Draw(int.Parse(id), width ?? UsualPictureSize, height ?? UsualPictureSize), "image/png"),
            PictureKind.Tiny => Results.Bytes(SamplePhotos.Draw(int.Parse(id), width: 8, height: 8), "image/png"),
            _ => Results.NotFound(),
        };

    private SampleAccount Me(HttpRequest request) => Get<SignIns>().SocialAccountOf(request);

    private static object ListOf(IEnumerable<SampleAccount> people, int? limit, bool withPictures) =>
        new { data = people.Take(limit ?? int.MaxValue).Select(person => Describe(person, withPictures)).ToList() };

    /// <summary>All accounts know one another. Who has logged in to the game with his plays it.</summary>
    private List<SampleAccount> FriendsOf(SampleAccount account) => [.. OthersWhoPlay(account, play: true), .. SampleAccounts.Friends];

    private List<SampleAccount> InvitableOf(SampleAccount account) => [.. OthersWhoPlay(account, play: false), .. SampleAccounts.Invitable];

    private IEnumerable<SampleAccount> OthersWhoPlay(SampleAccount account, bool play) =>
        SampleAccounts.Social.Where(other => other != account && Get<Accounts>().IsLinked(Provider.Social, other.Id) == play);

    private object Share(HttpRequest request, Story story)
    {
        Me(request);
        LastSharedLink = story.Link;
        return new { success = true };
    }
}
