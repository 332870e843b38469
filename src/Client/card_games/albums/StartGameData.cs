namespace cardGames.collectibles.models;

/// <summary>A pack that the server has promised for the running match.</summary>
/// <param name="maxRarity">Above 100 for a wild card; -1 for no pack.</param>
/// <param name="turnNumber">The player's turn at which it is announced.</param>
/// <param name="cardBoom">It has bonus cards.</param>
public sealed record StartGameData(int albumID, int maxRarity, int packID, int turnNumber, bool cardBoom, int rarityMania);
