using System.Collections;
using cardGames.comm;
using cardGames.models;
using common;
using Engine;

namespace cardGames;

/// <summary>Sends the device's push token to the game server, and the tags that know nothing of the game to the push service.</summary>
public abstract partial class CardGamesNotificator : PushNotificator
{
    private const int TokenChecks = 30;
    private const long TicksOfDurationUnit = 60;

    private DateTimeOffset start_session;
    private Routine? upload;

    public static CardGamesNotificator Instance => Singles.Get<CardGamesNotificator>();

    private static ModelManager Store => ModelManager.Instance;

    private static CardGamesStateController State => CardGamesStateController.Instance;

    public abstract void SetUserMissionTags();

    /// <summary>Tells the game server how to reach this device, once the push service has given the device a token.</summary>
    public void SavePushToken()
    {
        upload?.Stop();
        upload = Run(UploadToken());
    }

    protected override void OnCreated()
    {
        Singles.Newest(this);
        start_session = Host.Time.Now;
        Host.Quitting += SendSessionLength;
        AtEnd(() => Host.Quitting -= SendSessionLength);
    }

    private IEnumerator UploadToken()
    {
        for (var check = 0; m_pushToken == "" && check < TokenChecks; check++)
            yield return Wait.Seconds(1, Clock.Real);
        var token = m_pushToken;
        if (token == "" || token == State.GetPushToken())
            yield break;
        LoggerController.Write("Saving push token: " + token);
        var sender = Store.GetUser()?.GetID();
        CardGamesCommManager.Instance.SavePushToken(token, State.GetDeviceId(), success =>
        {
            // A token that was not taken is sent again after the next login.
            if (success && sender == Store.GetUser()?.GetID())
                State.SetPushToken(token);
        });
    }

    private void SendSessionLength()
    {
        var length = (Host.Time.Now - start_session).Ticks / TicksOfDurationUnit;
        SendTag("session_duration", Text(length));
    }
}
