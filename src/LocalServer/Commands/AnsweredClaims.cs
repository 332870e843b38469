using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>
/// A player's latest numbered claims and what they were answered. A client whose answer was lost asks again with the same number,
/// perhaps much later, and must hear what it has got. So they are stored together with what they have paid.
/// </summary>
internal sealed class AnsweredClaims
{
    private const int Most = 30;
    private const string Balance = "cBe";

    /// <param name="Lacking">The coins that the answer's balance lacks, because the client adds them itself.</param>
    public sealed record AnsweredClaim(long Number, JsonObject Answer, long Lacking);

    /// <summary>The oldest first.</summary>
    public List<AnsweredClaim> Latest = [];

    /// <summary>Returns the answer with today's balance; null for a claim that is new.</summary>
    public JsonObject? Repeat(long number, long coins)
    {
        if (Latest.Find(claim => claim.Number == number) is not { } known)
            return null;
        var answer = known.Answer.DeepClone().AsObject();
        if (answer.ContainsKey(Balance))
            answer[Balance] = coins - known.Lacking;
        return answer;
    }

    public void Keep(long number, JsonObject answer, long coins)
    {
        var balance = answer[Balance]?.GetValue<long>() ?? coins;
        Latest = [.. Latest.TakeLast(Most - 1), new(number, answer.DeepClone().AsObject(), coins - balance)];
    }
}
