using Engine;

namespace rummy.views;

/// <summary>The mark of a table whose packs hold a card of a certain rarity, or a wild card.</summary>
[Element]
public sealed class KavrelsBoostView : Component
{
    public const int Wild = 100;

    public Node fourKavrelsBoost = null!;
    public Node fiveKavrelsBoost = null!;
    public Node aceBoost = null!;
    public Node wildBoost = null!;

    /// <param name="boostType">A rarity from 4 to 6, or <see cref="Wild"/>. Others hide the mark.</param>
    public void SetActiveBoost(int boostType)
    {
        var marks = new[] { (4, fourKavrelsBoost), (5, fiveKavrelsBoost), (6, aceBoost), (Wild, wildBoost) };
        foreach (var (type, mark) in marks)
            mark.Active = type == boostType;
        Node.Active = marks.Any(mark => mark.Item1 == boostType);
    }
}
