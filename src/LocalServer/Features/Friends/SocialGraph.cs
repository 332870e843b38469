using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace LocalServer;

/// <summary>Plays the social network: profiles, pictures, friends, gifts and invitations. All but the pictures need the token of a sign-in.</summary>
public sealed class SocialGraph : Feature
{
    public const string Path = "/social";

    private const int UsualPictureSize = 200;

    /// <summary>The network's own window would let the player choose whom to invite; here the first ones are chosen.</summary>
    private const int ChosenForInvitation = 3;

    private sealed class State
    {
        /// <summary>The ids of the requests that their recipients have deleted.</summary>
        public HashSet<string> Deleted = [];
    }

    private sealed record ReceivedRequest(string Id, SampleAccount Sender, string Message, string Data, TimeSpan Age);

    private sealed record SentRequest(List<string>? To, List<string>? Filters);

    private sealed record Deletion(string? Id);

    private sealed record Story(string? Link);

    /// <summary>The link that was shared last, since the server's start.</summary>
    public string? LastSharedLink { get; private set; }

    public override void Map(IEndpointRouteBuilder web)
    {
        web.MapGet(Path + "/me", (HttpRequest request) => Describe(Me(request)));
        web.MapGet(Path + "/me/friends", (HttpRequest request, int? limit) => ListOf(request, SampleAccounts.Friends, limit, withPictures: false));
        web.MapGet(Path + "/me/invitable_friends", (HttpRequest request, int? limit) => ListOf(request, SampleAccounts.Invitable, limit, withPictures: true));
        web.MapGet(Path + "/me/apprequests", (HttpRequest request) => new { data = RequestsOf(Me(request)).Select(Describe).ToList() });
        web.MapPost(Path + "/me/apprequests", Send);
        web.MapPost(Path + "/me/feed", Share);
        web.MapPost(Path + "/deletions", Delete);
        web.MapGet(Path + "/{id}/picture", PictureOf);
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

    private object ListOf(HttpRequest request, IReadOnlyList<SampleAccount> people, int? limit, bool withPictures)
    {
        Me(request);
        return new { data = people.Take(limit ?? people.Count).Select(person => Describe(person, withPictures)) };
    }

    private IEnumerable<ReceivedRequest> RequestsOf(SampleAccount account)
    {
        const string Gift = """{"type":"G"}""";
        var friends = SampleAccounts.Friends;
        ReceivedRequest[] all =
        [
            new($"1_{account.Id}", friends[0], $"{friends[0].FirstName} sent you free coins! Click to collect!", Gift, TimeSpan.FromHours(2)),
            new($"2_{account.Id}", friends[1], $"{friends[1].FirstName} sent you free coins! Click to collect!", Gift, TimeSpan.FromHours(26)),
            new($"3_{account.Id}", friends[2], "Come and play with me!", """{"type":"I","userId":900}""", TimeSpan.FromDays(3)),
        ];
        return all.Where(request => !Shared<State>().Deleted.Contains(request.Id));
    }

    private object Describe(ReceivedRequest request) => new
    {
        id = request.Id,
        from = new { id = request.Sender.Id, name = request.Sender.Name },
        message = request.Message,
        data = request.Data,
        created_time = Backend.Time.GetUtcNow() - request.Age,
    };

    private object Send(HttpRequest request, SentRequest sent)
    {
        Me(request);
        var recipients = sent.Filters?.Contains("app_non_users") == true
            ? SampleAccounts.Invitable.Take(ChosenForInvitation)
            : SampleAccounts.Friends.Where(friend => sent.To?.Contains(friend.Id) == true);
        return new { to = recipients.Select(recipient => recipient.Id) };
    }

    private object Share(HttpRequest request, Story story)
    {
        Me(request);
        LastSharedLink = story.Link;
        return new { success = true };
    }

    private object Delete(HttpRequest request, Deletion deletion)
    {
        var received = RequestsOf(Me(request)).FirstOrDefault(known => known.Id == deletion.Id)
            ?? throw new BadRequest("The account has no such request. Ask for its list again.", StatusCodes.Status404NotFound);
        return new { success = Shared<State>().Deleted.Add(received.Id) };
    }
}
