namespace LocalServer;

/// <summary>An end of a Gin round that a tester can ask for. The winner gets a hand with which he can knock in his next move.</summary>
internal sealed record GinEnding(bool PlayerWins, bool DecidesMatch, bool IsGin, bool IsEmptyDeck = false)
{
    /// <summary>Enough for one more turn of each player.</summary>
    public const int FewestCardsInDeck = 6;

    // These cards exist in every variant. A smaller hand takes the first of them.
    private const string GinHand = "AC2C3C4C7D7H7S8H9H0H";
    private const string KnockHand = "AC2C3CAS7D7H7S8H9H0H";
    private const string LosingHand = "2D4H6S8C0D3S5D9S2H6C";

    /// <summary>Returns null for a number that names no ending. 1 to 4 are wins, 5 to 8 defeats: round by gin, round by knock, match by gin, match by knock.</summary>
    public static GinEnding? Numbered(int number) => number switch
    {
        >= 1 and <= 8 => new(PlayerWins: number <= 4, DecidesMatch: (number - 1) % 4 >= 2, IsGin: number % 2 == 1),
        9 => new(PlayerWins: false, DecidesMatch: false, IsGin: false, IsEmptyDeck: true),
        _ => null,
    };

    /// <param name="knockLimit">Where it is 0, a knock has to be a gin.</param>
    public PreparedDeal Deal(int handSize, int knockLimit)
    {
        var winning = (IsGin || knockLimit == 0 ? GinHand : KnockHand)[..(2 * handSize)];
        var losing = LosingHand[..(2 * handSize)];
        var deal = new PreparedDeal { OpenCard = "5S", Deck = "0S 0C" };
        return PlayerWins ? deal with { Hand = winning, OpponentHand = losing } : deal with { Hand = losing, OpponentHand = winning, Moves = ["draw", "knock"] };
    }
}
