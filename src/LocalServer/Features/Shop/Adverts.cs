using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>Plays the ad mediation. It advertises the other two brands, and rewards five videos a day that were watched to their end.</summary>
public sealed class Adverts : Feature
{
    public const int VideosADay = 5;

    private const string Path = "/adverts";
    private const string Bundle = "Adverts/brands.bundle";
    private const double Seconds = 5;
    private const long Forever = -1;

    /// <summary>The client's clock and ours don't tick together.</summary>
    private const double Tolerance = .5;

    /// <summary>How soon a client asks again while a switch keeps the videos away.</summary>
    private const int SecondsUntilSwitchIsRead = 30;

    private sealed record Question(bool IsPaying, bool IsRewarded, string? Ticket);

    private sealed record Stock(string Segment, bool HasVideo, bool IsCapped, bool HasInterstitial, long AskAgainIn);

    private sealed class State
    {
        /// <summary>The end of the day for which <see cref="Watched"/> counts.</summary>
        public DateTimeOffset DayEnds;
        public int Watched;

        /// <summary>Videos that were watched to their end and have not been paid for.</summary>
        public int Unpaid;

        /// <summary>Names the video that is playing; null if there is none.</summary>
        public string? Ticket;
        public DateTimeOffset VideoEnds;

        /// <summary>The ticket of the video that was counted last. The client asks again if it has no answer.</summary>
        public string? Counted;

        /// <summary>Until then no interstitials play; in seconds since 1970, or <see cref="Forever"/>.</summary>
        public long AdFreeUntil;
    }

    [Switch("There are no adverts. Clients learn of it at a login, and when they come back from the background.")]
    public bool HasNone { get; set; }

    [Switch("Videos are capped, as after the fifth of a day.")]
    public bool IsCapped { get; set; }

    [Switch("Adverts are announced, but none can be played.")]
    public bool Fails { get; set; }

    public override void Map(Commands commands)
    {
        commands.Admin("admin/resetAds", (visit, _) =>
        {
            visit.Player.Of<State>().AdFreeUntil = Forever;
            return Answers.Success();
        });
        // The client reads the data one level deeper than that of other commands.
        commands.Admin("admin/getAdsRemovalData", (visit, _) => Answers.Success(("getAdsRemovalData", new JsonObject
        {
            ["sts"] = "S",
            ["aRl"] = new JsonObject { ["gTe"] = "AR", ["exn"] = visit.Player.Of<State>().AdFreeUntil },
        })));
    }

    public override void Map(WebRoutes web)
    {
        web.Post(Path + "/stock", (HttpRequest request, Question question) => For(request, visit => StockOf(visit, question)));
        web.Post(Path + "/show", (HttpRequest request, Question question) => For(request, visit => Show(visit, question)));
        web.Post(Path + "/watched", (HttpRequest request, Question question) =>
            For(request, visit => new { isRewarded = Count(visit, question), stock = StockOf(visit, question) }));
    }

    public bool IsCappedFor(Visit visit) => IsCapped || TodayOf(visit).Watched >= VideosADay;

    /// <summary>Returns true once for each video that the player has watched to its end. Call it before a video's bonus is paid.</summary>
    public static bool TakeWatchedVideo(Visit visit)
    {
        var state = visit.Player.Of<State>();
        if (state.Unpaid == 0)
            return false;
        state.Unpaid--;
        return true;
    }

    private static bool IsAdFree(Visit visit)
    {
        var end = visit.Player.Of<State>().AdFreeUntil;
        return end == Forever || end > visit.Now.ToUnixTimeSeconds();
    }

    private static State TodayOf(Visit visit)
    {
        var state = visit.Player.Of<State>();
        var now = Bonuses.NowOf(visit);
        if (state.DayEnds != now.NextMidnight())
        {
            state.DayEnds = now.NextMidnight();
            state.Watched = 0;
        }
        return state;
    }

    /// <summary>The day's videos are worth coins, so only the player's own device may use them up.</summary>
    private T For<T>(HttpRequest request, Func<Visit, T> work) =>
        Get<Accounts>().FindLogin(request.Headers[CommandService.TokenHeader].ToString()) is { IsReplaced: false } login
            ? Backend.Visit(login.Player.Id, work)
            : throw new BadRequest("Adverts are shown only to a player who is logged in.", StatusCodes.Status401Unauthorized);

    private Stock StockOf(Visit visit, Question question)
    {
        var isCapped = IsCappedFor(visit);
        var wait = isCapped ? Bonuses.NowOf(visit).SecondsUntil(TodayOf(visit).DayEnds) : 0;
        return new(question.IsPaying ? "payers" : "players", HasVideo: !HasNone && !isCapped, isCapped, HasInterstitial: !HasNone && !IsAdFree(visit),
            AskAgainIn: HasNone || IsCapped ? SecondsUntilSwitchIsRead : wait);
    }

    private object Show(Visit visit, Question question)
    {
        if (Fails || HasNone || (question.IsRewarded ? IsCappedFor(visit) : IsAdFree(visit)))
            throw new BadRequest("There is no advert to show.", StatusCodes.Status503ServiceUnavailable);
        var ticket = visit.Random.GetHexString(16, lowercase: true);
        if (question.IsRewarded)
        {
            var state = visit.Player.Of<State>();
            state.Ticket = ticket;
            state.VideoEnds = visit.Now.AddSeconds(Seconds - Tolerance);
        }
        var others = Enum.GetValues<Brand>().Where(brand => brand != visit.Brand).ToArray();
        return new { ticket, bundle = Backend.Hosted.Stamped(Bundle), template = $"Advert{others[visit.Random.Next(others.Length)]}", seconds = Seconds };
    }

    private bool Count(Visit visit, Question question)
    {
        var state = TodayOf(visit);
        if (question.Ticket != null && question.Ticket == state.Counted)
            return true;
        if (state.Ticket == null || state.Ticket != question.Ticket || visit.Now < state.VideoEnds || IsCappedFor(visit))
            return false;
        (state.Counted, state.Ticket) = (state.Ticket, null);
        state.Watched++;
        state.Unpaid++;
        return true;
    }
}
