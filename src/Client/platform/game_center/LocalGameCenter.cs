/*
 * Signs the device in with the local server and keeps the account and the player's name from its
 * answer. Authenticate fills both, and ShowAchievements builds its page address from the account,
 * so it belongs after a successful sign-in. ReportProgress names only the device and ignores the
 * outcome.
 */
using System.Text.Json;
using common;
using common.utils;
using Engine;

namespace platform;

/// <summary>The game center as the local server plays it. Its screen of achievements is a page there.</summary>
public sealed class LocalGameCenter : Component, IGameCenter
{
    private static readonly TimeSpan TimeLimit = TimeSpan.FromSeconds(10);

    private string account = "";

    public string? UserName { get; private set; }

    private static string Address => Platform.Current.Servers.Web.TrimEnd('/') + "/game-center";

    public void Authenticate(Action<bool> done) => Send("sign-in", new { device = StateController.Instance.GetDeviceId() }, answer =>
    {
        var session = answer == null ? null : JsonText.ParseObject(answer);
        account = session.Text("account");
        // An answer with an empty account counts as signed out, and also takes away the name of an
        // earlier sign-in.
        UserName = account == "" ? null : session.Text("name");
        done(UserName != null);
    });

    public void ShowAchievements() => WebExternalController.Instance.OpenUrl($"{Address}/achievements/{Uri.EscapeDataString(account)}");

    public void ReportProgress(string achievementId, double percent) =>
        Send("progress", new { device = StateController.Instance.GetDeviceId(), id = achievementId, percent }, done: null);

    /// <param name="done">Gets the answer's text, or null after a failure.</param>
    private async void Send(string operation, object body, Action<string?>? done)
    {
        var message = new WebMessage($"{Address}/{operation}") { Body = WebBody.Json(JsonSerializer.Serialize(body)), TimeOut = TimeLimit };
        var answer = await Host.Web.Send(message).For(this);
        // If the component is gone when the answer comes, done doesn't run at all, not even with
        // null.
        if (this.IsAlive())
            done?.Invoke(answer.Succeeded ? answer.Text : null);
    }
}
