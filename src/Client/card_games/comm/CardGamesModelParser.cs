using common.comm;

namespace cardGames.comm;

/// <summary>Reads what belongs to the player's progress outside the matches.</summary>
public abstract class CardGamesModelParser : ModelParser;
