using System.Text.Json.Nodes;
using common.comm;
using common.utils;
using Engine;

namespace common.models;

/// <summary>A balance of coins as an answer has told it. Answers cross on their way, so it says how new it is.</summary>
/// <param name="Number">Goes up with every change of the player's coins. 0 from a server that doesn't number them.</param>
/// <param name="ArrivedAt">In seconds of real time since the start.</param>
public readonly record struct CoinBalance(long Coins, long Number, double ArrivedAt)
{
    /// <summary>The number of the claim that it answers; 0 for none.</summary>
    public long Claim { get; init; }

    public static implicit operator CoinBalance(long coins) => new(coins, Number: 0, Host.Current.Time.Real);

    /// <summary>Reads the balance of an answer that has just come.</summary>
    public static CoinBalance In(JsonNode? answer, string key = "cBe") =>
        new(answer.Long(key), answer.Long("cBNr"), Host.Current.Time.Real) { Claim = answer.Long(RestClient.NUMBER) };

    /// <summary>Null for an answer that tells no balance.</summary>
    public static CoinBalance? FindIn(JsonNode? answer) => answer.Has("cBe") ? In(answer) : null;

    /// <summary>One number can come with two balances: a match leaves out coins that the player collects by a tap, and the answer to that has them.</summary>
    public bool IsOlderThan(CoinBalance other) =>
        Number == other.Number || Number == 0 || other.Number == 0 ? ArrivedAt < other.ArrivedAt : Number < other.Number;

    public override string ToString() => $"{Coins}";
}
