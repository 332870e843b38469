using common.comm;
using Engine;

namespace cardGames.comm;

/// <summary>The requests that all card games share.</summary>
public abstract class CardGamesCommManager : CommManager
{
    private static readonly PerHost<CardGamesCommManager?> first = new();

    public static new CardGamesCommManager? Instance => first.Value;

    /// <summary>The parser of the running game.</summary>
    public static CardGamesModelParser Parser => Instance?.GetCardGamesModelParser()
        ?? throw new InvalidOperationException("There is no communication manager with a parser for card games yet; the game makes it when it starts.");

    protected override void OnCreated()
    {
        base.OnCreated();
        first.Value ??= this;
    }

    public CardGamesModelParser? GetCardGamesModelParser() => GetModelParser() as CardGamesModelParser;

    public abstract CardGamesBonusModelParser GetBonusModelParser();
}
