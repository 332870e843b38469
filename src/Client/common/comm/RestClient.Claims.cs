namespace common.comm;

// The server may have paid a claim although its answer was lost. When the player presses again, the server knows by the number that this
// is the same claim, and repeats its answer. A server without numbers takes it for a new one.
public sealed partial class RestClient
{
    private const string NUMBER = "claim";

    private readonly List<(string Claim, string? Number)> unansweredClaims = [];

    /// <summary>
    /// Their answers tell all that the player has of their service, as a login does of everything. Whatever he claims after that is new: two
    /// packs of one kind look alike.
    /// </summary>
    public HashSet<string> RefreshCommands { get; } = [];

    private string NumberOf(SentRequest request)
    {
        var claim = $"{request.What.CommandPrefix}/{request.Command} {request.Body} {Login_token}";
        if (unansweredClaims.Find(known => known.Claim == claim).Number is { } given)
            return given;
        // Taken by chance, so that a restarted program never gives a number again.
        var number = $"{Host.Random.NextInt64(1, long.MaxValue)}";
        unansweredClaims.Add((claim, number));
        return number;
    }

    private void NoteAnswer(SentRequest request)
    {
        if (request.What.UrlParams.TryGetValue(NUMBER, out var number))
            unansweredClaims.RemoveAll(known => known.Number == number);
        else if (RefreshCommands.Contains(request.Command))
            unansweredClaims.RemoveAll(known => known.Claim.StartsWith(request.What.CommandPrefix + '/'));
    }
}
