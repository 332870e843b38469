using cardGames.comm;

namespace rummy.controllers;

// Bonuses, messages and gifts of a new day come with a login alone, and a window can stay open for days. So the lobby logs in anew.
// It does the same if nobody knows what the player has.
public sealed partial class LobbyController
{
    /// <summary>Whoever has pressed nothing for so long isn't in the middle of something.</summary>
    private static readonly TimeSpan pause = TimeSpan.FromSeconds(10);

    /// <summary>After such a sleep of the machine a new login is due, as after such an absence, and also after its clock was set by so much.</summary>
    private static readonly TimeSpan longestSleep = TimeSpan.FromMinutes(5);

    /// <summary>The hours, in UTC, at which the server begins a day: one of bonuses and offers, and one of missions.</summary>
    private static readonly int[] hoursOfNewDays = [0, 8];

    private static readonly TimeSpan pauseBetweenQuestions = TimeSpan.FromMinutes(1);

    private DateTimeOffset lastFrame;
    private DateTimeOffset lastPress;

    /// <summary>What he has pressed before this time means nothing to the lobby.</summary>
    private DateTimeOffset arrival;

    /// <summary>When what the last login has brought grows old; null before the first one.</summary>
    private DateTimeOffset? isFreshUntil;

    /// <summary>He has woken this machine or claimed something here, so he plays on no other device.</summary>
    private bool isPlayerHere;

    /// <summary>True if a login takes the lobby from nobody: the player has just come in, or has been still for a while.</summary>
    private bool IsUntouched => Host.Input.LastPress < arrival || Host.Time.Now - Host.Input.LastPress > pause;

    /// <summary>The network comes back some seconds after the machine.</summary>
    private bool CanLogInUnasked => PopupTiming.Instance is { IsLobbyAtRest: true, OwesNothing: true } && IsUntouched && Host.SystemServices.HasNetwork;

    protected override void OnUpdate()
    {
        var now = Host.Time.Now;
        if ((now - lastFrame).Duration() > longestSleep)
            LogInAtRest();
        lastFrame = now;
        // Whoever comes back after a long time closes what has opened in his absence. Without the login he would play his next match without the new offers.
        if (Host.Input.LastPress - lastPress > longestSleep)
            arrival = Host.Input.LastPress + pause;
        lastPress = Host.Input.LastPress;
        if (now < isFreshUntil || isFreshUntil == null || !CanLogInUnasked)
            return;
        if (isPlayerHere)
            LogInUnasked();
        else
            AskForSession();
    }

    private void LogInUnasked()
    {
        NoteFreshness();
        LoginAfterSessionTimeoutFromGameScene();
    }

    /// <summary>Logs in as soon as that disturbs nobody, because something may have happened of which this lobby knows nothing.</summary>
    public void LogInAtRest()
    {
        isFreshUntil = isFreshUntil == null ? null : Host.Time.Now;
        isPlayerHere = true;
    }

    /// <summary>
    /// Logs in if the player hasn't gone on to another device, where that would end his match. Then the server refuses any request, and the notice of that opens
    /// here. This request is a small one. Its answer may never come, so the question is asked again after a while.
    /// </summary>
    private void AskForSession()
    {
        var nextQuestion = Host.Time.Now + pauseBetweenQuestions;
        isFreshUntil = nextQuestion;
        CardGamesCommManager.Instance.GetOwnedCardDecks((isValid, _) =>
        {
            // A login that has come meanwhile has set another time.
            if (!isValid || isFreshUntil != nextQuestion)
                return;
            if (CanLogInUnasked)
                LogInUnasked();
            else
                // Something has opened meanwhile. Whoever closes it may soon choose a table, so the next question comes at once.
                isFreshUntil = Host.Time.Now;
        });
    }

    /// <summary>The server's clock may be some seconds behind.</summary>
    private void NoteFreshness()
    {
        const int SecondsAfterNewDay = 5;
        isPlayerHere = false;
        var now = Host.Time.Now;
        var today = new DateTimeOffset(now.UtcDateTime.Date, TimeSpan.Zero).AddSeconds(SecondsAfterNewDay);
        isFreshUntil = hoursOfNewDays.Append(24).Select(hour => today.AddHours(hour)).First(newDay => newDay > now);
    }
}
