using System.Text.Json.Nodes;
using common;
using common.utils;
using Engine;
using SkiaSharp;

namespace platform;

/// <summary>
/// A provider of accounts that the local server plays. The server remembers which account this device has signed in to and
/// hands out a new token in every run; the device keeps only a flag that it is worth asking.
/// </summary>
public abstract class LocalProvider : Component
{
    private const int LargestAnswer = 4 << 20;
    private const int LargestPictureSide = 2048;
    private const int SignedOut = 401;

    /// <summary>In seconds of real time.</summary>
    private const double LongestRetry = 3;
    private const double PauseBetweenTries = 1;

    private static readonly TimeSpan TimeLimit = TimeSpan.FromSeconds(10);

    private sealed record Download(SKImage? Picture);

    private Action<SocialResult>? awaitingWindow;

    /// <summary>Counts sign-ins and sign-outs, so that the answer to an earlier one changes nothing.</summary>
    private int generation;

    /// <summary>Set while a sign-out is on its way: what follows it. If it came after the next sign-in, it would end that one too.</summary>
    private Action? afterSignOut;

    /// <summary>The account, its token and its permissions, as the server describes them. Null while nobody is signed in.</summary>
    protected JsonObject? Session { get; private set; }

    /// <summary>The provider's name in the server's addresses.</summary>
    protected abstract string Name { get; }

    protected abstract string WindowTitle { get; }

    private string SignedInKey => "SignedIn_" + Name;

    /// <summary>True for the accounts that the window offers.</summary>
    protected virtual bool CanBeChosen(OfferedAccount account) => true;

    /// <summary>
    /// Restores the sign-in of an earlier run. A lost request is sent again, also if that took a while to notice, because without the account the login
    /// would be a guest's.
    /// </summary>
    protected void Resume(Action<SocialResult> done) => Persist(done, answer =>
    {
        if (Host.Preferences.GetInt(SignedInKey) == 1)
            OpenSession("resume", new() { ["account"] = Session?.Text("id") }, answer);
        else
            answer(new(Error: "401 Nobody has signed in on this device.") { IsSignedOut = true });
    }, leastTries: 2);

    /// <summary>Lets the player choose an account. A call while the window is open waits for the same choice.</summary>
    protected void ShowWindow(IReadOnlyList<string> permissions, Action<SocialResult> done)
    {
        var isOpen = awaitingWindow != null;
        awaitingWindow += done;
        if (isOpen)
            return;
        generation++;
        var window = Host.Templates.Open<SignInWindow>(Node);
        window.Show(WindowTitle, cancel: () => Close(new(Cancelled: true)));
        // A window that went because one request was lost would look like a press that does nothing.
        WhileOpen(answer => Send($"sign-in/{Name}/accounts", body: null, answer), list =>
        {
            if (!window.IsAlive())
                return;
            if (list.Json.Member("accounts") is JsonArray accounts)
                window.List(accounts.Select(account => new OfferedAccount(account.Text("id"), account.Text("name"), account.Text("email"))).Where(CanBeChosen), Choose);
            else
                Close(Failure(list));
        });

        void Choose(string account) =>
            WhileOpen(answer => OpenSession("begin", new() { ["account"] = account, ["permissions"] = JsonArrayOf(permissions) }, answer), Close);

        void WhileOpen(Action<Action<SocialResult>> ask, Action<SocialResult> done) => Persist(done, answer =>
        {
            if (window.IsAlive())
                ask(answer);
        });

        void Close(SocialResult result)
        {
            if (!window.IsAlive())
                return;
            generation++;
            window.Node.DestroyNow();
            var waiting = awaitingWindow;
            awaitingWindow = null;
            Host.Raise(waiting, result);
        }
    }

    protected void EndSession()
    {
        if (Session != null)
        {
            afterSignOut = () => afterSignOut = null;
            Send($"sign-in/{Name}/end", [], _ => Host.Raise(afterSignOut));
        }
        generation++;
        Session = null;
        Host.Preferences.Delete(SignedInKey);
    }

    /// <param name="path">Below the server's address. One that leads elsewhere fails, so the token never reaches another host.</param>
    /// <param name="body">Null makes the request a GET.</param>
    protected async void Send(string path, JsonObject? body, Action<SocialResult> done)
    {
        var folder = path.Split('/', 2);
        var message = new WebMessage($"{Platform.Current.Servers.Web.TrimEnd('/')}/{folder[0]}/", folder[1])
        {
            Body = body == null ? null : WebBody.Json(body.ToJsonString()),
            TimeOut = TimeLimit,
            Limit = LargestAnswer,
        };
        if (Session != null)
            message.Headers["Authorization"] = "Bearer " + Session.Text("token");
        var answer = await Host.Web.Send(message, bytes => new Download(Decode(bytes))).For(this);
        if (this.IsAlive())
            done(ResultOf(answer));
    }

    protected static JsonArray JsonArrayOf(IEnumerable<string>? texts) => [.. (texts ?? []).Select(text => JsonValue.Create(text))];

    /// <summary>Asks again for a while if the answer was lost.</summary>
    private void Persist(Action<SocialResult> done, Action<Action<SocialResult>> ask, int leastTries = 1)
    {
        var latest = Host.Time.Real + LongestRetry;
        var tries = 0;
        Ask();

        void Ask() => ask(result =>
        {
            if (result is { Error: not "", IsSignedOut: false } && (++tries < leastTries || Host.Time.Real < latest))
                Delay(PauseBetweenTries, Ask, Clock.Real);
            else
                done(result);
        });
    }

    private void OpenSession(string operation, JsonObject body, Action<SocialResult> done)
    {
        var asked = generation;
        body["device"] = StateController.Instance.GetDeviceId();
        if (afterSignOut == null)
            Ask();
        else
            afterSignOut += Ask;

        void Ask() => Send($"sign-in/{Name}/{operation}", body, result =>
        {
            var session = result.Json;
            LoggerController.Secrets.Add(session.Text("token"));
            if (asked != generation)
            {
                done(new(Cancelled: true));
            }
            else if (session.Text("token") == "")
            {
                done(Failure(result));
            }
            else
            {
                Session = session;
                Host.Preferences.SetInt(SignedInKey, 1);
                done(new($"signed in as {session.Text("id")}"));
            }
        });
    }

    private static SocialResult Failure(SocialResult result) => result.Error != "" ? result : new(Error: "502 The provider's answer can't be read.");

    private static SocialResult ResultOf(WebAnswer<Download> answer)
    {
        if (!answer.Succeeded)
            return new(Error: $"{answer.Status} {answer.Error}") { IsSignedOut = answer.Status == SignedOut };
        return answer.Value?.Picture is { } picture ? new() { Texture = picture } : new(answer.Text);
    }

    /// <summary>Runs on a worker thread. Returns null for what is no picture.</summary>
    private static SKImage? Decode(byte[] bytes)
    {
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        if (codec == null || Math.Max(codec.Info.Width, codec.Info.Height) > LargestPictureSide)
            return null;
        using var bitmap = SKBitmap.Decode(codec);
        return bitmap == null ? null : SKImage.FromBitmap(bitmap);
    }
}
