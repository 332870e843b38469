using cardGames.models;

namespace rummy.rules;

/// <summary>Orders cards as they stand in runs: by suit, then by rank, the ace before the two.</summary>
public sealed class AceLowCardRunComparer : IComparer<Card>
{
    public int Compare(Card? x, Card? y) => Runs.CompareBySuit(x!, y!, aceLow: true);
}
