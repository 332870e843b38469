namespace LocalServer;

/// <summary>The one place that knows the games by their letters. A new game also names its classes on <see cref="Round"/> and <see cref="Opponent"/>.</summary>
/// <remarks>Tiles are played by the rules of Contract.</remarks>
internal static class Games
{
    /// <param name="playerSeat">The seat that gets the player's hand of a prepared deal.</param>
    /// <param name="setting">Returns a number from the clients' settings, or null if they have none of that name.</param>
    public static Round Deal(TableOffer table, int dealer, Random random, PreparedDeal prepared, int playerSeat, Func<string, int?> setting) => IsGin(table)
        ? new GinDealer(table, random).Deal(dealer, prepared, playerSeat)
        : new ContractDealer(table, random).Deal(dealer, prepared, playerSeat, setting);

    public static Opponent NewOpponent(TableOffer table, int seat) => IsGin(table)
        ? new GinOpponent { SeatLetter = Seat.Letter(seat), Skill = table.Skill }
        : new ContractOpponent { SeatLetter = Seat.Letter(seat), Skill = table.Skill, Contract = ContractDealer.RulesOf(table).contractValue };

    public static int TurnSeconds(TableOffer table) => table switch
    {
        _ when !IsGin(table) => 45,
        { SubVariant: "T" } => 15,
        _ => 30,
    };

    /// <summary>
    /// The pause lasts as long as the client's animation of the round's end, and then two to three seconds, or about five at a Contract table. In Gin a
    /// card that is laid off takes almost a second, and the first two are quick. At a Contract table each card of the loser is counted by itself, and a
    /// hunt's melds are shown only after its result has come.
    /// </summary>
    public static int SecondsBetweenRounds(TableOffer table, RoundScore score) => table.Game switch
    {
        "G" => Math.Max(17, 16 + score.LaidOff),
        "T" => score.IsGinOrHunt ? 13 : 12,
        _ => (score.IsGinOrHunt ? 14 : 10) + score.Counted / 3,
    };

    /// <summary>True if equal scores after the last round go to whoever has won that round. In Gin another round decides.</summary>
    public static bool LastRoundBreaksTie(TableOffer table) => !IsGin(table);

    private static bool IsGin(TableOffer table) => table.Game == "G";
}
