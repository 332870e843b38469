namespace platform;

/// <summary>What the ad mediation knows of the player.</summary>
/// <param name="CreationDate">The time of registration, as a Unix time.</param>
public sealed record AdSegment(string UserId, int Level, bool IsPaying, long CreationDate, IReadOnlyDictionary<string, string> Customs);

public sealed record AdError(int Code, string Description);

/// <summary>
/// A service that finds adverts and shows them above the game. It never raises an event inside a call, and it runs on real time,
/// because the game stops its own time for an interstitial.
/// </summary>
public interface IAdMediation
{
    /// <summary>Raised when the service has placed the player in a segment. Caps are known from then on.</summary>
    event Action<string>? SegmentReceived;

    event Action<bool>? VideoAvailabilityChanged;

    /// <summary>Raised when a video has been watched to its end. Its reward or a failure follows, on a slow line some seconds later.</summary>
    event Action? VideoWatched;

    /// <summary>Raised with the placement when the service has confirmed that a video was watched.</summary>
    event Action<string>? VideoRewarded;

    event Action<AdError>? VideoShowFailed;

    /// <summary>Raised while the player waits for a video or its reward, if another login has replaced his. Gets the token of his own.</summary>
    event Action<string>? LoginRefused;

    event Action? InterstitialReady;

    event Action<AdError>? InterstitialLoadFailed;

    event Action<AdError>? InterstitialShowFailed;

    event Action? InterstitialOpened;

    event Action? InterstitialClosed;

    /// <summary>True from the opening of an advert until it has gone and its reward is confirmed or refused.</summary>
    bool IsBusy { get; }

    /// <summary>Starts the service for a player, and forgets the one before. Call it after each login.</summary>
    /// <param name="loginToken">Shows the service that it is this player who watches.</param>
    void Init(string appKey, AdSegment segment, string loginToken);

    bool IsPlacementCapped(string placement);

    void ShowRewardedVideo(string placement);

    void LoadInterstitial();

    void ShowInterstitial();

    void SetPaused(bool isPaused);
}
