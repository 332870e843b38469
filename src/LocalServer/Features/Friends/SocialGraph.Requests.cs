using Microsoft.AspNetCore.Http;

namespace LocalServer;

// Gifts and invitations. They go from account to account, so two running games can exchange them.
public sealed partial class SocialGraph
{
    private const string GiftData = """{"type":"G"}""";
    private const int LongestText = 2_000;
    private const int LongestNumber = 40;

    private static readonly TimeSpan kept = TimeSpan.FromDays(30);

    /// <summary>Whoever signs in for the first time finds gifts of this age.</summary>
    private static readonly TimeSpan[] welcomeAges = [TimeSpan.FromHours(2), TimeSpan.FromHours(3), TimeSpan.FromHours(5)];

    private sealed class State
    {
        public int LastId;
        public List<AppRequest> Requests = [];

        /// <summary>The accounts that have had their first gifts.</summary>
        public HashSet<string> Welcomed = [];
    }

    /// <param name="Sent">May lie ahead: then the request has yet to come.</param>
    /// <param name="IsDeleted">The network lists it no more, but the game still pays for a gift.</param>
    /// <param name="Number">The sender's; empty if the network itself has added the request.</param>
    private sealed record AppRequest(string Id, string From, string To, string Message, string Data, DateTimeOffset Sent, bool IsDeleted = false, string Number = "");

    /// <param name="Number">Stays the same when a request is sent again because its answer was lost.</param>
    private sealed record RequestToSend(List<string>? To, string? Message, string? Data, string? Number);

    /// <param name="To">The recipient's first name, such as "Tobias".</param>
    /// <param name="From">The first name of a friend who plays.</param>
    public sealed record GiftOrder(string To, string From = "Ilse", int HoursAgo = 0);

    /// <summary>These sample friends answer each gift with one of their own, a day later.</summary>
    private static IEnumerable<SampleAccount> Givers => SampleAccounts.Friends.Take(5);

    private DateTimeOffset Now => Backend.Time.GetUtcNow();

    [Switch("""A friend sends somebody a gift: {"to": "Tobias", "from": "Ilse", "hoursAgo": 0}. One of 25 hours is too old.""")]
    public void SendGift(GiftOrder order) => Backend.Run(() =>
    {
        SampleAccount Named(IEnumerable<SampleAccount> people, string name) => people.FirstOrDefault(person => person.FirstName == name)
            ?? throw new ArgumentException($"There is no {name}. Choose one of {string.Join(", ", people.Select(person => person.FirstName).Distinct())}.");
        AddGift(Named(SampleAccounts.Friends, order.From), Named(SampleAccounts.Social, order.To).Id, Now.AddHours(-order.HoursAgo));
    });

    /// <summary>Returns the gifts that the account has been sent since then, the newest first, whether or not it has deleted them.</summary>
    public IEnumerable<(string Id, string Sender)> GiftsTo(string account, DateTimeOffset since) =>
        To(account).Where(request => request.Data == GiftData && request.Sent >= since).Select(gift => (gift.Id, gift.From));

    private IEnumerable<AppRequest> To(string account) =>
        Shared<State>().Requests.Where(request => request.To == account && request.Sent <= Now).OrderByDescending(request => request.Sent);

    private IEnumerable<AppRequest> RequestsOf(SampleAccount account)
    {
        if (Shared<State>().Welcomed.Add(account.Id))
        {
            foreach (var (friend, age) in Givers.Zip(welcomeAges))
                AddGift(friend, account.Id, Now - age);
        }
        return To(account.Id).Where(request => !request.IsDeleted);
    }

    private void AddGift(SampleAccount from, string to, DateTimeOffset sent) =>
        Add(from.Id, to, $"{from.FirstName} sent you free coins! Click to collect!", GiftData, sent);

    private void Add(string from, string to, string message, string data, DateTimeOffset sent, string number = "")
    {
        var state = Shared<State>();
        state.Requests.Add(new($"{++state.LastId}_{to}", from, to, message, data, sent, Number: number));
    }

    private object Describe(AppRequest request) => new
    {
        id = request.Id,
        from = new { id = request.From, name = SampleAccounts.Social.Concat(SampleAccounts.Friends).First(person => person.Id == request.From).Name },
        message = request.Message,
        data = request.Data,
        created_time = request.Sent,
    };

    private object Send(HttpRequest request, RequestToSend sent)
    {
        var sender = Me(request);
        if (sent.Message?.Length > LongestText || sent.Data?.Length > LongestText)
            throw new BadRequest($"The message and the data of a request have at most {LongestText} characters each.");
        if (sent.Number?.Length > LongestNumber)
            throw new BadRequest($"The number of a request has at most {LongestNumber} characters.");
        Shared<State>().Requests.RemoveAll(old => old.Sent < Now - kept);
        var recipients = FriendsOf(sender).Concat(InvitableOf(sender)).Where(person => sent.To?.Contains(person.Id) == true).ToList();
        var number = sent.Number ?? "";
        foreach (var recipient in recipients)
        {
            // The friend may have collected the gift before it is sent again.
            if (number != "" && Shared<State>().Requests.Exists(old => (old.From, old.To, old.Number) == (sender.Id, recipient.Id, number)))
                continue;
            // Whoever gives up after a lost answer begins a new request.
            Shared<State>().Requests.RemoveAll(old => (old.From, old.To, old.Data, old.IsDeleted) == (sender.Id, recipient.Id, sent.Data ?? "", false));
            Add(sender.Id, recipient.Id, sent.Message ?? "", sent.Data ?? "", Now, number);
            if (sent.Data == GiftData && Givers.Contains(recipient))
                AddGift(recipient, sender.Id, Now.AddDays(1));
        }
        return new { to = recipients.Select(recipient => recipient.Id).ToList() };
    }

    private object Delete(HttpRequest request, Deletion deletion)
    {
        var received = RequestsOf(Me(request)).FirstOrDefault(known => known.Id == deletion.Id)
            ?? throw new BadRequest("The account has no such request. Ask for its list again.", StatusCodes.Status404NotFound);
        var all = Shared<State>().Requests;
        all[all.IndexOf(received)] = received with { IsDeleted = true };
        return new { success = true };
    }
}
