using Engine;

namespace Gallery.hands;

/// <summary>Cards of a holder that lie side by side as a meld.</summary>
/// <param name="Points">What it counts, if that is to be shown.</param>
public readonly record struct HeldMeld(int First, int Last, int Points = 0);

/// <summary>Lines over the melds of a hand, rack or board.</summary>
[Element]
public sealed class MeldLines : Component
{
    private const double Time = .15;

    private readonly List<MeldLine> lines = [];

    public CardHolder Over { get; set; } = null!;

    public Template NewLine { get; set; } = null!;

    public void Show(IReadOnlyList<HeldMeld> melds)
    {
        while (lines.Count > melds.Count)
        {
            lines[^1].Node.Destroy();
            lines.RemoveAt(lines.Count - 1);
        }
        for (var i = 0; i < melds.Count; i++)
        {
            var isNew = i == lines.Count;
            if (isNew)
                lines.Add(NewLine.Open<MeldLine>(Node));
            Lead(lines[i], melds[i], isNew);
        }
    }

    private void Lead(MeldLine line, HeldMeld meld, bool isNew)
    {
        var (place, turn, length) = Over.LineOver(meld.First, meld.Last);
        var time = isNew ? 0 : Time;
        line.Radius = Over.Bend;
        line.Count(meld.Points);
        line.Node.MoveTo(place, time, Ease.Out);
        line.Node.TurnTo(turn, time, Ease.Out);
        line.Node.SizeTo(new(length, 0), time, Ease.Out);
        if (isNew)
            line.FadeTo(1, Time).From(0);
    }
}
