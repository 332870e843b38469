using cardGames.models;

namespace rummy.models;

/// <summary>What a match of rummy has brought the player. The quit multiplier and the total loss are kept by the base.</summary>
public sealed class RummyEndGameExtraData : EndGameExtraData;
