namespace common.comm;

// The server may have paid a claim although its answer was lost. When the player presses again, the server knows by the number that this
// is the same claim, and repeats its answer. A server without numbers takes it for a new one.
public sealed partial class RestClient
{
    private const string NUMBER = "claim";

    /// <summary>The claims without an answer, by what they ask for, with the latest request for each.</summary>
    private readonly Dictionary<string, (string Number, SentRequest Latest)> unansweredClaims = [];

    /// <summary>
    /// Their answers tell all that the player has of their service, as a login does of everything. Whatever he claims after that is new: two
    /// packs of one kind look alike. Claims that are still under way stay what they are.
    /// </summary>
    public HashSet<string> RefreshCommands { get; } = [];

    private string NumberOf(SentRequest request)
    {
        var claim = $"{request.What.CommandPrefix}/{request.Command} {request.Body} {request.What.Occasion} {Login_token}";
        // Taken by chance, so that a restarted program never gives a number again.
        var number = unansweredClaims.TryGetValue(claim, out var known) ? known.Number : $"{Host.Random.NextInt64(1, long.MaxValue)}";
        unansweredClaims[claim] = (number, request);
        return number;
    }

    private void NoteAnswer(SentRequest request)
    {
        var number = request.What.UrlParams.GetValueOrDefault(NUMBER);
        var isRefresh = RefreshCommands.Contains(request.Command);
        foreach (var (claim, known) in unansweredClaims.ToList())
        {
            if (known.Number == number || (isRefresh && claim.StartsWith(request.What.CommandPrefix + '/') && known.Latest.Exchange is not { IsRunning: true }))
                unansweredClaims.Remove(claim);
        }
    }
}
