/*
 * Serves the game's social calls from the session that LocalProvider keeps and from the server's
 * "social" addresses. Init and LogInWithReadPermissions obtain the session, from which the login
 * state and the permissions are read. Graph, FeedShare and SendAppRequest go through Send, which
 * adds the session's token if there is one.
 */
using common;
using common.utils;
using Engine;

namespace platform;

/// <summary>The social network as the local server plays it.</summary>
public sealed class LocalSocialNetwork : LocalProvider, ISocialNetwork
{
    private const string GraphFolder = "social/";

    public string AppId => MultiAppManager.AppModel?.IDS.SocialAppId ?? "";

    public bool IsInitialized { get; private set; }

    public bool IsLoggedIn => Session != null;

    public IReadOnlyCollection<string> Permissions => [.. Session.Array("permissions").Select(permission => permission.AsText() ?? "")];

    protected override string Name => "social";

    protected override string WindowTitle => Session == null ? "Sign in with Facebook" : "Let the game see your friends?";

    /// <summary>Who is signed in is only asked for more permissions. With another account the game would show a stranger's friends and gifts.</summary>
    protected override bool CanBeChosen(OfferedAccount account) => Session == null || account.Id == Session.Text("id");

    public void Init(Action done) => Resume(result =>
    {
        // A "nobody is signed in" answer counts as initialized, because the question was settled.
        // After a lost connection without a session this stays false, although done still runs.
        IsInitialized = IsLoggedIn || result.IsSignedOut;
        done();
    });

    public void ActivateApp() => LogAppEvent("activate_app", valueToSum: null, new Dictionary<string, object>());

    public void LogInWithReadPermissions(IReadOnlyList<string> permissions, Action<SocialResult?> done) => ShowWindow(permissions, done);

    public void LogOut() => EndSession();

    public void Graph(string path, HttpMethod method, Action<SocialResult?> done)
    {
        // A deletion goes out as a POST with the id in its JSON body, where escapes would be taken
        // literally, so "12%5F3" is sent as "12_3". Any other method becomes a GET, and its path
        // keeps its escapes.
        if (method == HttpMethod.Delete)
            Send(GraphFolder + "deletions", new() { ["id"] = Uri.UnescapeDataString(path) }, done);
        else
            Send(GraphFolder + path.TrimStart('/'), body: null, done);
    }

    public void SendAppRequest(AppRequest request, Action<SocialResult?> done)
    {
        var dialog = Host.Templates.Open<RequestDialog>(Node);
        // Drawn once per dialog, so that a second try after a lost answer carries the same number
        // as the first.
        var number = Host.Random.GetHexString(16);
        dialog.Show(request, SendTo, cancel: () => done(new(Cancelled: true)));
        if (request.Recipients == null)
        {
            Send(GraphFolder + "me/invitable_friends", body: null, list =>
            {
                if (dialog.IsAlive())
                    dialog.Offer(list.Json.Array("data").Select(friend => (friend.Text("id"), $"{friend.Text("first_name")} {friend.Text("last_name")}")));
            });
        }

        void SendTo(IReadOnlyList<string> recipients) => Send(GraphFolder + "me/apprequests", new()
        {
            ["message"] = request.Message,
            ["to"] = JsonArrayOf(recipients),
            ["data"] = request.Data,
            ["number"] = number,
        }, result =>
        {
            // Cancelling has already called done, so a late answer must not call it again.
            if (!dialog.IsAlive())
                return;
            // A failure leaves the dialog open for another try and doesn't reach the caller; only
            // success or cancelling calls done.
            if (result.Error != "")
            {
                dialog.OfferAgain();
                return;
            }
            dialog.Node.DestroyNow();
            done(result);
        });
    }

    public void FeedShare(string link, Action<SocialResult?> done) => Send(GraphFolder + "me/feed", new() { ["link"] = link }, done);

    public void Pay(CanvasPayment payment, Action<SocialResult?> done)
    {
        const string Error = "Payments work only in the social network's own pages.";
        // Runs done within the call, without asking the server. The message is given both as JSON
        // and as Error, so a caller can read it from either.
        done(new($$"""{"error_message":"{{Error}}"}""", Error));
    }

    /// <summary>No service counts these events on this machine; the controller has logged them.</summary>
    public void LogAppEvent(string name, float? valueToSum, IReadOnlyDictionary<string, object> parameters) { }
}
