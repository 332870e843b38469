using cardGames.models;
using common.comm;

namespace rummy.comm;

/// <summary>Reads a deal by position. The first round of a game has more parameters than the later ones, and both end in optional ones.</summary>
internal sealed class DealMessage(ParamList data)
{
    public string GameId => data.GetString(0);

    public int Round => data.GetInt(1);

    public bool IsFirstRound => Round == 1;

    public string Hand => data.GetString(2);

    public string Dealer => data.GetString(3 + Shift);

    public string Starter => data.GetString(4 + Shift);

    /// <summary>Null if the round begins with an empty pile.</summary>
    public Card? OpenCard => data.IsEmpty(5 + Shift) ? null : new(data.GetString(5 + Shift));

    public float TurnSeconds => data.GetFloat(6 + Shift);

    /// <summary>First round only: the cards that chose the dealer.</summary>
    public CardsList HighCards => new(string.Concat(data.GetComp(3).ToStringList()));

    /// <summary>First round only: JSON, plain or packed.</summary>
    public string StartData => data.GetString(8);

    /// <summary>First round only.</summary>
    public int TotalNumOfGames => data.GetInt(9);

    /// <summary>First round only: the seconds of each player's time bank, or -1.</summary>
    public int GlobalTimer => data.GetInt(10);

    public int? MaximumDeadwood => data.IsEmpty(Tail) ? null : data.GetInt(Tail);

    public Card? TopDeckCard => data.IsEmpty(Tail + 1) ? null : BasePlayCommand.CardOrNull(data.GetString(Tail + 1));

    public BestOrders BestOrders => BestOrders.Read(data, Tail + 2);

    /// <summary>The high cards move the next four parameters on by one.</summary>
    private int Shift => IsFirstRound ? 1 : 0;

    /// <summary>The place of the first optional parameter.</summary>
    private int Tail => IsFirstRound ? 11 : 8;
}
