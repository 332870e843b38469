namespace LocalServer;

/// <summary>The one place that knows which games the server can deal. A new game also names its classes on <see cref="Round"/> and <see cref="Opponent"/>.</summary>
internal static class Games
{
    /// <param name="game">Its letter.</param>
    public static bool CanDeal(string game) => game == "G";

    /// <param name="playerSeat">The seat that gets the player's hand of a prepared deal.</param>
    public static Round Deal(TableOffer table, int dealer, Random random, PreparedDeal? prepared, int playerSeat) =>
        new GinDealer(table, random).Deal(dealer, prepared ?? new(), playerSeat);

    public static Opponent NewOpponent(int seat) => new GinOpponent { SeatLetter = Seat.Letter(seat) };
}
