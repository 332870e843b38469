/*
 * Ties the ids of a game in play to its lobby match, which is fixed at construction and may be
 * null.
 */
namespace cardGames.models;

/// <summary>The match being played.</summary>
public abstract class ActiveMatch(Match? match)
{
    public Match? Match { get; } = match;

    public int Game_trans_id { get; set; }

    public string? Game_id { get; set; }
}
