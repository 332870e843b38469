using System.Text.Json.Nodes;
using Engine;

namespace common.comm;

// The server may have paid a claim although its answer was lost. When the player presses again, the server knows by the number that this
// is the same claim, and repeats its answer. A server without numbers takes it for a new one.
public sealed partial class RestClient
{
    /// <summary>Each claim carries its number in its address, and so does its answer here, which several may get.</summary>
    public const string NUMBER = "claim";

    /// <summary>The claims without an answer, by what they ask for.</summary>
    private readonly Dictionary<string, Claim> unansweredClaims = [];

    /// <summary>
    /// Raised when a refresh takes the place of a claim that was given up. If the server had paid it, only a login tells what: a refresh
    /// names neither gems nor vouchers.
    /// </summary>
    public event Action? ClaimForgotten;

    /// <summary>While a claim is under way, a second press isn't sent, but gets the answer of the first.</summary>
    private void SendClaim(RequestSignature request)
    {
        var text = $"{request.CommandPrefix}/{request.Command} {RestEnvelope.Write(request.RequestData)} {request.Occasion} {Login_token}";
        // Taken by chance, so that a restarted program never gives a number again.
        if (!unansweredClaims.TryGetValue(text, out var claim))
            unansweredClaims[text] = claim = new(Host.Random.NextInt64(1, long.MaxValue), Login_token);
        var isUnderWay = claim.Waiting.Count > 0;
        claim.Waiting.Add(request.Ended);
        if (isUnderWay)
            return;
        request.UrlParams[NUMBER] = $"{claim.Number}";
        Send(new SentRequest(request with { Ended = TellAll }, Host.Time.Real));

        void TellAll(bool success, JsonNode? answer, NoAnswer? reason)
        {
            (answer as JsonObject)?[NUMBER] = claim.Number;
            var waiting = claim.Waiting.ToList();
            claim.Waiting.Clear();
            waiting.ForEach(ended => Host.Guard(() => ended?.Invoke(success, answer, reason), this, "what follows a claim"));
        }
    }

    private void NoteAnswer(SentRequest request)
    {
        var number = request.What.UrlParams.GetValueOrDefault(NUMBER);
        foreach (var (text, claim) in unansweredClaims.ToList())
        {
            var isAnswered = $"{claim.Number}" == number;
            if (!isAnswered && !(request.What.IsRefresh && text.StartsWith(request.What.CommandPrefix + '/') && claim.Waiting.Count == 0))
                continue;
            unansweredClaims.Remove(text);
            if (!isAnswered && claim.Login == Login_token)
                Host.Raise(ClaimForgotten);
        }
    }

    private sealed class Claim(long number, string? login)
    {
        public long Number => number;

        public string? Login => login;

        /// <summary>The completions of all who have asked since it was sent. Empty while no answer is awaited.</summary>
        public List<RequestEnded?> Waiting { get; } = [];
    }
}
