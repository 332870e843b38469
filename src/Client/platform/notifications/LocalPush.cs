/*
 * Polls the local server for this device's notifications and uploads the player's tags.
 * SetExternalUserId starts a single routine that subscribes until it has a token, and from then on
 * uploads waiting tags and asks for deliveries. Start belongs before it, because the subscription
 * sends the app's id. A delivery goes to the desktop when the game is in the background, and the
 * player's return then raises Opened; otherwise it raises ReceivedInForeground.
 */
using System.Collections;
using System.Text.Json.Nodes;
using common;
using common.utils;
using Engine;

namespace platform;

/// <summary>
/// The push service as the local server plays it. The device asks for its notifications every few seconds, also while it is minimised.
/// Tags wait in the preferences until the server has them, so that those of the program's end arrive with the next start.
/// </summary>
public sealed class LocalPush : Component, IPushService
{
    private const double SecondsBetweenChecks = 10;
    private const string TokenKey = "PushSubscription";

    private static readonly TimeSpan TimeLimit = TimeSpan.FromSeconds(10);

    private string appId = "";
    private string token = "";
    private string userId = "";
    /// <summary>
    /// Tags the server has not yet acknowledged for the current player, mirrored in the preferences
    /// once a player is known.
    /// </summary>
    private JsonObject unsentTags = [];
    private bool isSendingTags;
    private Routine? checks;

    /// <summary>The last notification of this absence; the player's return counts as a click on it.</summary>
    private PushNotification? shown;

    public event Action<string>? TokenReceived;

    public event Action<PushNotification>? Opened;

    public event Action<PushNotification>? ReceivedInForeground;

    private string UnsentKey => userId + "_PushUnsentTags";

    public void Start(string appId) => this.appId = appId;

    /// <summary>The first player makes the device subscribe.</summary>
    public void SetExternalUserId(string userId)
    {
        if (this.userId == userId)
            return;
        // The key of the stored tags is built from userId, so the new id must be set before they
        // are read. The previous player's tags stay under their own key.
        this.userId = userId;
        unsentTags = JsonText.ParseObject(Host.Preferences.GetText(UnsentKey)) ?? [];
        // A later change of player keeps the same routine, which reads userId anew at each check.
        checks ??= Run(KeepChecking());
    }

    public void SendTags(IReadOnlyDictionary<string, string> tags)
    {
        foreach (var (name, value) in tags)
            unsentTags[name] = value;
        KeepUnsentTags();
        UploadTags();
    }

    /// <summary>The desktop takes shown notifications away by itself.</summary>
    public void ClearShown() => shown = null;

    protected override void OnCreated()
    {
        Host.BackgroundChanged += OpenShown;
        AtEnd(() => Host.BackgroundChanged -= OpenShown);
    }

    private IEnumerator KeepChecking()
    {
        while (true)
        {
            // A failed subscription leaves the token empty, so the next turn, ten seconds later,
            // tries again.
            if (token == "")
                Subscribe();
            else
                Check();
            yield return Wait.Seconds(SecondsBetweenChecks, Clock.Real);
        }
    }

    private void Subscribe()
    {
        var known = Host.Preferences.GetText(TokenKey);
        LoggerController.Secrets.Add(known);
        Send("subscriptions", new() { ["app"] = appId, ["token"] = known }, answer =>
        {
            token = answer.Text("token");
            if (token == "")
                return;
            LoggerController.Secrets.Add(token);
            Host.Preferences.SetText(TokenKey, token);
            Host.Raise(TokenReceived, token);
            // Tags that came before there was a token were held back by UploadTags, so they go
            // now.
            UploadTags();
        });
    }

    private void Check()
    {
        UploadTags();
        Send("deliveries", new() { ["token"] = token, ["user"] = userId }, answer =>
        {
            foreach (var notification in answer.Array("notifications"))
                Receive(new(notification.Text("title"), notification.Text("body"), notification.Text("url"), notification!.ToJsonString()));
        });
    }

    private void Receive(PushNotification notification)
    {
        if (!Host.IsInBackground || Platform.Current.ShowNotification is not { } show)
        {
            Host.Raise(ReceivedInForeground, notification);
            return;
        }
        shown = notification;
        show(notification.Title, notification.Body);
    }

    private void OpenShown(bool isInBackground)
    {
        if (isInBackground || shown is not { } notification)
            return;
        // Cleared before the event, so that a further return to the game can't open the same
        // notification again.
        shown = null;
        Host.Raise(Opened, notification);
    }

    private void UploadTags()
    {
        if (isSendingTags || token == "" || unsentTags.Count == 0)
            return;
        isSendingTags = true;
        // Tags and player can change while the request runs, so the answer is compared with what
        // was sent. After a change of player, unsentTags belongs to someone else and must not be
        // touched.
        var (user, sent) = (userId, unsentTags.DeepClone().AsObject());
        Send("tags", new() { ["token"] = token, ["user"] = user, ["tags"] = sent.DeepClone() }, answer =>
        {
            // Reset before any return, or one failure would block further uploads.
            isSendingTags = false;
            // After a failure the next check tries again.
            if (answer == null || user != userId)
                return;
            foreach (var (name, value) in sent)
            {
                // Only a tag that still has the sent value is done. If a level went out as 5 and
                // became 6 meanwhile, 6 stays and the upload below sends it.
                if (unsentTags.Text(name) == value.AsText())
                    unsentTags.Remove(name);
            }
            KeepUnsentTags();
            UploadTags();
        });
    }

    private void KeepUnsentTags()
    {
        if (userId == "")
            return;
        if (unsentTags.Count == 0)
            Host.Preferences.Delete(UnsentKey);
        else
            Host.Preferences.SetText(UnsentKey, unsentTags.ToJsonString());
    }

    /// <param name="done">Gets the answer, or null after a failure.</param>
    private async void Send(string operation, JsonObject body, Action<JsonObject?> done)
    {
        var address = $"{Platform.Current.Servers.Web.TrimEnd('/')}/push/{operation}";
        var message = new WebMessage(address) { Body = WebBody.Json(body.ToJsonString()), TimeOut = TimeLimit };
        var answer = await Host.Web.Send(message).For(this);
        if (this.IsAlive())
            done(answer.Succeeded ? JsonText.ParseObject(answer.Text) : null);
    }
}
