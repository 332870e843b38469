namespace LocalServer;

/// <summary>What the computer may say at one occasion, as ids of the chat's phrases.</summary>
/// <param name="Delay">The seconds until the other player has seen what it speaks of.</param>
internal sealed record SmallTalk(double Delay, params string[] Ids)
{
    public const string Hello = "T1";
    private const string GoodLuck = "T2";
    private const string Thanks = "T3";
    private const string Wow = "T4";
    private const string WellPlayed = "T9";
    private const string AlmostHadIt = "T10";
    private const string NiceMove = "T15";
    private const string GoodGame = "T21";
    private const string Yes = "T23";
    private const string TakeYourTurn = "T24";
    private const string Lucky = "T25";

    private const double AfterTheDeal = 6;
    private const double AfterTheKnock = 3;

    /// <summary>Answers a greeting, which nobody leaves without a word.</summary>
    public bool IsGreeting { get; private init; }

    /// <summary>Returns null if the message is no occasion to speak.</summary>
    public static SmallTalk? To(SocketMessage message, string ownSeat) => message.Code switch
    {
        "C3" when message.Int(1) == 1 => new(AfterTheDeal, Hello, GoodLuck),
        "C5" when message.Text(1) == "R" => AtRoundEnd(message, ownSeat),
        "CM" when message.Text(1) != ownSeat => new(0, TakeYourTurn),
        "CA" when message.Text(1) != ownSeat => ReplyTo(message.Inner(2).Text(0)),
        _ => null,
    };

    /// <summary>True for the id of an animation or a phrase. The table's chat has no free text.</summary>
    public static bool IsChatId(string id) => id is ['A' or 'T', .. var number] && number.Length is 1 or 2 && number.All(char.IsAsciiDigit);

    private static SmallTalk AtRoundEnd(SocketMessage end, string ownSeat)
    {
        if (end.Int(5) == 1)
            return new(AfterTheKnock, GoodGame);
        var hasWon = end.Inner(2).Inner(Seat.ByLetter(ownSeat)).Int(1) > 0;
        return hasWon ? new(AfterTheKnock, Yes, Lucky) : new(AfterTheKnock, WellPlayed, AlmostHadIt, Wow);
    }

    private static SmallTalk? ReplyTo(string id) => id switch
    {
        Hello => new(0, id) { IsGreeting = true },
        GoodGame => new(0, id),
        GoodLuck or WellPlayed or NiceMove => new(0, Thanks),
        _ => null,
    };
}
