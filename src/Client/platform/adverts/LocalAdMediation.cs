using System.Text.Json;
using Engine;

namespace platform;

/// <summary>The ad mediation that the local server plays: the server has the adverts and the caps, and this class shows them.</summary>
public sealed class LocalAdMediation : Component, IAdMediation
{
    private const double Moment = .001;
    private const double LongestAdvert = 60;
    private const double SecondsUntilRetry = 60;

    /// <summary>In seconds, since a video was watched: its reward is worth asking for until an outage is over.</summary>
    private const double PatienceForReceipt = 60;

    /// <summary>In seconds, since a video was asked for: the player sees that it is being loaded, and can leave.</summary>
    private const double PatienceForVideo = 20;
    private const double SecondsBetweenTries = 2;

    /// <summary>The status of an answer to a login that another one has replaced.</summary>
    private const int NoLogin = 401;

    private static readonly TimeSpan TimeLimit = TimeSpan.FromSeconds(10);
    private static readonly JsonSerializerOptions format = new(JsonSerializerOptions.Web) { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };
    private static readonly AdError NoAdvert = new(1, "No advert is available.");
    private static readonly AdError Unreachable = new(5, "The ad service can't be reached.");
    private static readonly AdError Unplayable = new(2, "The advert can't be played.");
    private static readonly AdError Busy = new(3, "Another advert is being shown.");
    private static readonly AdError Unconfirmed = new(4, "The ad service has not confirmed the video.");
    private static readonly AdError Refused = new(6, "The player has logged in again, perhaps on another device.");

    /// <param name="AskAgainIn">Seconds after which there may be videos again; 0 while there are some.</param>
    private sealed record Stock(string Segment, bool HasVideo, bool IsCapped, bool HasInterstitial, double AskAgainIn);

    private sealed record Showing(string Ticket, string Bundle, string Template, double Seconds);

    private sealed record Receipt(bool IsRewarded, Stock Stock);

    private AdSegment? segment;
    private string loginToken = "";
    private Stock? stock;
    private AdvertWindow? window;

    /// <summary>A video was watched to its end, and the service has still to count it. It knows only the latest one, so no other may begin.</summary>
    private bool isConfirming;
    private Engine.Timer? nextCheck;

    public event Action<string>? SegmentReceived;
    public event Action<bool>? VideoAvailabilityChanged;
    public event Action? VideoWatched;
    public event Action<string>? VideoRewarded;
    public event Action<AdError>? VideoShowFailed;
    public event Action<string>? LoginRefused;
    public event Action? InterstitialReady;
    public event Action<AdError>? InterstitialLoadFailed;
    public event Action<AdError>? InterstitialShowFailed;
    public event Action? InterstitialOpened;
    public event Action? InterstitialClosed;

    public bool IsBusy => window != null || isConfirming;

    /// <summary>The local server needs no key.</summary>
    public void Init(string appKey, AdSegment segment, string loginToken)
    {
        this.segment = segment;
        this.loginToken = loginToken;
        stock = null;
        Later(CheckStock);
    }

    public bool IsPlacementCapped(string placement) => stock is { IsCapped: true };

    public void SetPaused(bool isPaused) => window?.IsPaused = isPaused;

    public void LoadInterstitial() => Later(async () =>
    {
        await CheckStock();
        // The game takes a failed load as the end of the interstitial that it is showing.
        if (window != null)
            return;
        if (stock is { HasInterstitial: true })
            Host.Raise(InterstitialReady);
        else
            Host.Raise(InterstitialLoadFailed, NoAdvert);
    });

    public void ShowInterstitial() => Later(async () =>
    {
        var (_, error) = await Show(isRewarded: false, () => Host.Raise(InterstitialOpened));
        if (error != null)
            Host.Raise(InterstitialShowFailed, error);
        else
            Host.Raise(InterstitialClosed);
    });

    public void ShowRewardedVideo(string placement) => Later(async () =>
    {
        var viewer = segment?.UserId;
        var login = loginToken;
        var (watched, error) = isConfirming ? (null, Busy) : await Show(isRewarded: true, opened: null);
        if (error == Refused)
            Host.Raise(LoginRefused, login);
        if (error != null)
            Host.Raise(VideoShowFailed, error);
        if (watched == null || viewer != segment?.UserId)
            return;
        isConfirming = true;
        Host.Raise(VideoWatched);
        var receipt = await Confirm(watched.Ticket, viewer);
        isConfirming = false;
        if (viewer != segment?.UserId)
            return;
        if (receipt != null)
            TakeStock(receipt.Stock);
        if (receipt is { IsRewarded: true })
            Host.Raise(VideoRewarded, placement);
        else
            Host.Raise(VideoShowFailed, Unconfirmed);
    });

    /// <summary>The service knows the ticket, so it counts the video once, however often it is asked.</summary>
    private async Task<Receipt?> Confirm(string ticket, string? viewer)
    {
        var latest = Host.Time.Real + PatienceForReceipt;
        while (true)
        {
            var login = loginToken;
            var answer = await Ask<Receipt>("watched", new { ticket });
            if (answer.Value != null || Host.Time.Real >= latest || viewer != segment?.UserId)
                return answer.Value;
            if (answer.Status == NoLogin)
            {
                Host.Raise(LoginRefused, login);
                // If the player comes back soon, the video still counts.
                await Until(Wait.Until(() => login != loginToken || Host.Time.Real >= latest));
            }
            else
            {
                await Until(Wait.Seconds(SecondsBetweenTries, Clock.Real));
            }
        }
    }

    /// <summary>Runs the work in the next step, so that no event is raised inside the game's call.</summary>
    private void Later(Func<Task> work) => Delay(Moment, async () => await work(), Clock.Real);

    private async Task CheckStock()
    {
        if (segment is not { } asked)
            return;
        var answer = await Ask<Stock>("stock", asked);
        // A refused login says nothing about the adverts. Whoever presses for one is told.
        if (asked == segment && answer.Status != NoLogin)
            TakeStock(answer.Value);
    }

    /// <param name="answer">Null if the service could not be reached.</param>
    private void TakeStock(Stock? answer)
    {
        var before = stock;
        stock = answer;
        nextCheck?.Cancel();
        if ((answer?.AskAgainIn ?? SecondsUntilRetry) is > 0 and var seconds)
            nextCheck = Delay(seconds, () => Later(CheckStock), Clock.Real);
        if (before == null || before.HasVideo != answer?.HasVideo)
            Host.Raise(VideoAvailabilityChanged, answer is { HasVideo: true });
        if (before == null && answer != null)
            Host.Raise(SegmentReceived, answer.Segment);
    }

    /// <returns>The showing if it was watched to its end, and an error if it could not be played.</returns>
    private async Task<(Showing? Watched, AdError? Error)> Show(bool isRewarded, Action? opened)
    {
        if (window != null)
            return (null, Busy);
        bool? wasWatched = null;
        window = Host.Templates.Open<AdvertWindow>(Node);
        window.Begin(watched => wasWatched = watched);
        var fetching = isRewarded ? FetchVideo(window) : Fetch(isRewarded, window);
        try
        {
            await Until(Wait.Until(() => fetching.IsCompleted || wasWatched != null));
            if (wasWatched != null)
                return (null, null);
            var (showing, error) = await fetching;
            if (error == null)
                opened?.Invoke();
            else if (isRewarded && error != Refused)
                window.ShowFailure();
            else
                return (null, error);
            await Until(Wait.Until(() => wasWatched != null));
            return (wasWatched == true ? showing : null, error);
        }
        finally
        {
            window.Node.DestroyNow();
            window = null;
        }
    }

    /// <summary>The game offers a video only once, so a short outage must not take it from the player.</summary>
    private async Task<(Showing? Showing, AdError? Error)> FetchVideo(AdvertWindow stage)
    {
        var latest = Host.Time.Real + PatienceForVideo;
        while (true)
        {
            var fetched = await Fetch(isRewarded: true, stage);
            if (fetched.Error != Unreachable || Host.Time.Real >= latest)
                return fetched;
            await Until(Wait.Seconds(SecondsBetweenTries, Clock.Real));
            // The service knows only the latest video that was asked for, and that may be another one by now.
            if (!stage.IsAlive())
                return fetched;
        }
    }

    /// <summary>Gets an advert and starts it in the window, which holds its bundle from then on.</summary>
    private async Task<(Showing? Showing, AdError? Error)> Fetch(bool isRewarded, AdvertWindow stage)
    {
        var answer = await Ask<Showing>("show", new { isRewarded });
        if (answer.Result == WebResult.ConnectionError)
            return (null, Unreachable);
        if (answer.Status == NoLogin)
            return (null, Refused);
        if (answer.Value is not { Seconds: > 0 and <= LongestAdvert } showing || !stage.IsAlive())
            return (null, NoAdvert);
        var loaded = await Host.Bundles.Load(showing.Bundle, version: "1", from: Address("content/")).For(stage);
        if (loaded.Value is not { } bundle)
            return (null, loaded.Result == WebResult.ConnectionError ? Unreachable : Unplayable);
        stage.AtEnd(bundle.Dispose);
        if (!stage.IsAlive() || bundle.Find(showing.Template) == null)
            return (null, Unplayable);
        try
        {
            stage.Play(Host.Templates.Find(showing.Template), showing.Seconds, isRewarded);
            return (showing, null);
        }
        catch (ContentException mistakes)
        {
            return (null, Unplayable with { Description = mistakes.Message });
        }
    }

    private async Task<WebAnswer<T>> Ask<T>(string operation, object body) where T : class
    {
        var message = new WebMessage(Address("adverts/" + operation))
        {
            Headers = { ["Auth-Token"] = loginToken },
            Body = WebBody.Json(JsonSerializer.Serialize(body, format)),
            TimeOut = TimeLimit,
        };
        var request = Host.Web.Send(message, bytes => JsonSerializer.Deserialize<T>(bytes, format)!).For(this);
        await Until(Wait.Until(() => request.IsDone));
        return request.Answer!;
    }

    private static string Address(string path) => $"{Platform.Current.Servers.Web.TrimEnd('/')}/{path}";
}
