using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>What a match needs of the server around it.</summary>
internal interface IMatchHost
{
    Random Random { get; }

    /// <summary>Null leaves the pause to the game.</summary>
    int? SecondsBetweenRounds { get; }

    bool PlainStartData { get; }

    bool OpponentChats { get; }

    bool OpponentHesitates { get; }

    RematchAnswer OpponentsRematchAnswer { get; }

    /// <summary>The message is lost if the player has no connection.</summary>
    void Send(int playerId, SocketMessage message);

    /// <summary>Returns null if the next round is to be shuffled.</summary>
    PreparedDeal? TakePreparedDeal();

    /// <summary>Returns the lead with which a match that is played to its end must be won, or null to leave the scores alone.</summary>
    int? TakeForcedGap();

    long BalanceOf(int playerId);

    /// <summary>Adds the number of the player's balance to data that tell it.</summary>
    void NumberBalance(int playerId, JsonObject data);

    /// <summary>The time of day.</summary>
    DateTimeOffset Now { get; }

    /// <summary>Returns 0 or less if the player can pay the buy-in, with coins or with the voucher that he has asked to use.</summary>
    /// <param name="voucherAsked">When he has asked for it; null if he pays coins.</param>
    long MissingCoins(int playerId, long buyIn, DateTimeOffset? voucherAsked);

    /// <summary>Returns a number from the settings of the player's client; null if they have none of that name.</summary>
    int? Setting(int playerId, string key);

    /// <summary>Lets the features add their members to the data of a running match.</summary>
    void AddFeatureData(int playerId, TableOffer table, JsonObject data);

    /// <summary>Lets the features reward a player, and returns their messages for him.</summary>
    IReadOnlyList<SocketMessage> Reward(int playerId, TableMoment moment);

    /// <summary>Returns the in-app messages that come with the first deal.</summary>
    JsonObject MessagesAtDeal(int playerId);

    /// <summary>Pays the player out, and returns his end data.</summary>
    JsonObject Settle(int playerId, TableOffer table, MatchResult result, Stake stake);
}
