using System.Collections;
using cardGames.models;
using common.comm;
using Engine;

namespace cardGames.comm;

/// <summary>The requests that all card games share.</summary>
public abstract partial class CardGamesCommManager : CommManager
{
    private const double SESSION_TIMEOUT_SEC = 3600;
    private const double SecondsBetweenChecks = 60;

    public static new CardGamesCommManager Instance => Singles.Get<CardGamesCommManager>();

    /// <summary>The parser of the running game.</summary>
    public static CardGamesModelParser Parser => Instance.GetCardGamesModelParser()
        ?? throw new InvalidOperationException($"{Instance.GetType().Name} has no parser for card games.");

    /// <summary>The server has not been heard for an hour.</summary>
    public event Action? SessionTimeOut;

    /// <summary>A purchase has moved missions on.</summary>
    public event Action<MissionEndGameExtraData>? OnMissionUpdatedFromPurchase;

    /// <summary>For developers: contests come from a sample of their own, whatever the server says.</summary>
    public bool m_contestsFakeData { get; set; }

    public RestClient Rest_Client => m_client;

    /// <summary>The game's page at the social network.</summary>
    public string FbCanvasUrl { get; private set; } = "";

    public string FbCanvasUrlQAMode { get; private set; } = "";

    public string FbCanvasUrlDevMode { get; private set; } = "";

    public CardGamesModelParser? GetCardGamesModelParser() => GetModelParser() as CardGamesModelParser;

    public abstract CardGamesBonusModelParser GetBonusModelParser();

    public void RaiseMissionUpdatedFromPurchase(MissionEndGameExtraData update) => Host.Raise(OnMissionUpdatedFromPurchase, update);

    public void SetFBCanvasUrl(string url) => FbCanvasUrl = url;

    public void SetFBCanvasQAModeUrl(string url) => FbCanvasUrlQAMode = url;

    public void SetFBCanvasDevModeUrl(string url) => FbCanvasUrlDevMode = url;

    /// <summary>Ends when it has told that the session is over; the next login begins it anew.</summary>
    public IEnumerator CheckSessionTimeout()
    {
        while (Host.Time.Real - m_client.Last_communication <= SESSION_TIMEOUT_SEC || SessionTimeOut == null)
            yield return Wait.Seconds(SecondsBetweenChecks, Clock.Real);
        Host.Raise(SessionTimeOut);
    }
}
