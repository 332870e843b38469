/*
 * Builds the steps that drive one Session: ordinary requests, then faults put into the server, and
 * at last the button that sends a request again. Most steps go through Session.Play, which logs in
 * if need be and waits for a notice or a popup. Logging in, restarting and pressing OK do their
 * own waiting and are given to the stage directly.
 */
using cardGames.models;
using common.models;
using common.utils;
using LocalServer;

namespace Gallery.communication;

/// <summary>Logs a guest in and lets go wrong what can.</summary>
public sealed class SessionScene : GalleryScene
{
    private const int MaintenanceError = 5002;
    private const int BanError = 803;

    public override void Build(Stage stage)
    {
        var session = stage.Open<Session>();
        void Step(string name, Action play) => stage.Step(name, () => session.Play(play));
        // The cause and the reconnect share one action, so the fault is in place before the
        // request leaves. If the server does answer, the callback speaks; otherwise a popup has to
        // end the wait.
        void Trouble(string name, Action cause, double quickSeconds = 0) => stage.Step(name, () => session.Play(() =>
        {
            cause();
            Session.Main.StartReconnect(_ => session.Say("The server answers again."));
        }, quickSeconds));

        stage.Step("Log in as a guest", () => session.LogIn("Welcome!"));
        // The text is put together even when the claim fails, so awarded may be null here; Pay
        // then shows the other text.
        Step("Claim the hourly bonus", () => Session.Main.ClaimBonus(new(Bonus.BonusTypes.Hourly), (success, balance, awarded) =>
            Pay(session, success, balance, $"You have got {awarded?.GoodsList.CoinsValue:#,0} coins.", "The next bonus comes in an hour.")));
        Step("Ask two services at once", () => Session.Services.MultiRequest(
            [Session.Services.GetPiggy(null, false), Session.Services.GetQuests(null, false)],
            (_, answer) => session.Say($"One request, {answer.Array("res").Count} answers.")));
        Step("Remember something", session.Remember);
        stage.Step("Start both sides again", session.Restart);
        Step("Lose an answer", () =>
        {
            // The fault strikes once, so a repeated claim can get its answer.
            session.Faults.Add(Fault.CutAfter(Target.Command(), times: 1));
            Session.Main.ClaimMissionReward(1, (success, balance, _) => Pay(session, success, balance, "The prize is paid, and only once.", "This prize was paid before."));
        });
        Step("Three moves arrive", session.ReceiveMoves);
        Step("A move has been shown", session.EndMove);
        Trouble("Maintenance", () => session.Faults.Add(Fault.Error(Target.Command(), MaintenanceError)));
        Trouble("Log in elsewhere", session.LogInElsewhere);
        Trouble("A ban", () => session.Faults.Add(Fault.Error(Target.Command(), BanError)));
        Trouble("A server that is down", () => session.Faults.Add(Fault.Error(Target.Web(), 503)));
        // The answer is held back for 60, and the first 31 seconds are run at once before the
        // usual wait begins.
        Trouble("A server that sleeps", () => session.Faults.Add(Fault.Delay(Target.Web(), 60)), quickSeconds: 31);
        stage.Step("Press OK", session.PressOK);
    }

    private static void Pay(Session session, bool success, CoinBalance balance, string paid, string notPaid)
    {
        // The balance is set before Say, which reads the user's coins for display. A failed claim
        // leaves them untouched.
        if (success)
            ModelManager.Instance.GetUser()!.SetCoins(balance);
        session.Say(success ? paid : notPaid);
    }
}
