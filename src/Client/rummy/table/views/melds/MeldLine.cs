namespace rummy.views;

/// <summary>What the layout needs to know of a meld.</summary>
public readonly record struct MeldOutline(string Id, int Count, bool HasJoker);

/// <summary>Where a meld lies on its line.</summary>
/// <param name="Middle">Measured from the line's start.</param>
/// <param name="Width">Includes the room for the slots at both ends.</param>
/// <param name="Pieces">The middle of each piece, measured from the meld's.</param>
public sealed record MeldPlace(float Middle, float Width, float[] Pieces);

/// <summary>
/// Fits one player's melds into their line: first the gaps between the melds shrink, then the distances between their cards, and at last
/// the longest melds are contracted. Nothing grows back, so that melds don't jump to and fro; a new round gets a new line.
/// </summary>
public sealed class MeldLine(float areaWidth, float cardSizeFactor, float meldGap, float cardDistance)
{
    public const float CARD_WIDTH = 152;
    public const float CARD_HEIGHT = 217;

    /// <summary>The room on each side of a meld for its slot.</summary>
    public const float HIGHLIGHT_SPACING = 20;

    private const float MIN_SPACE_BW_MELDS = 30;
    private const float MIN_SPACE_BW_CARDS = 20;
    private const float NarrowingStep = .1f;

    // In a contracted meld, the offset of the second piece and that of each further one, before scaling.
    private const float L3_CONTRACTION_MAX = 80;
    private const float L3_CONTRACTION_MIN = 10;

    private readonly HashSet<string> contracted = [];

    public float MeldGap { get; private set; } = meldGap;

    public float CardDistance { get; private set; } = cardDistance;

    private float CardWidth => CARD_WIDTH * cardSizeFactor;

    public bool IsContracted(string meldId) => contracted.Contains(meldId);

    /// <summary>For a meld that has left the table, since the next one gets its key.</summary>
    public void Forget(string meldId) => contracted.Remove(meldId);

    public float GetTotalMeldsWidth(IReadOnlyList<MeldOutline> melds) => melds.Sum(WidthOf) + MeldGap * Math.Max(0, melds.Count - 1);

    /// <summary>If every meld that is left holds a joker, the line stays too wide.</summary>
    public List<MeldPlace> Arrange(IReadOnlyList<MeldOutline> melds)
    {
        while (IsTooWide(melds) && MeldGap >= MIN_SPACE_BW_MELDS)
            MeldGap -= NarrowingStep;
        while (IsTooWide(melds) && CardDistance >= MIN_SPACE_BW_CARDS)
            CardDistance -= NarrowingStep;
        // Contracting would hide which card a joker stands for.
        foreach (var meld in melds.Where(meld => !meld.HasJoker).OrderByDescending(meld => meld.Count))
        {
            if (IsTooWide(melds))
                contracted.Add(meld.Id);
        }
        return Place(melds);
    }

    private bool IsTooWide(IReadOnlyList<MeldOutline> melds) => GetTotalMeldsWidth(melds) > areaWidth;

    private float WidthOf(MeldOutline meld) => 2 * HIGHLIGHT_SPACING + CardWidth + OffsetOf(meld, meld.Count - 1);

    private float OffsetOf(MeldOutline meld, int index) =>
        IsContracted(meld.Id) && index > 0 ? (L3_CONTRACTION_MAX + L3_CONTRACTION_MIN * (index - 1)) * cardSizeFactor : CardDistance * index;

    private List<MeldPlace> Place(IReadOnlyList<MeldOutline> melds)
    {
        var places = new List<MeldPlace>();
        var x = 0f;
        foreach (var meld in melds)
        {
            var width = WidthOf(meld);
            var first = HIGHLIGHT_SPACING + (CardWidth - width) / 2;
            places.Add(new(x + width / 2, width, [.. Enumerable.Range(0, meld.Count).Select(index => first + OffsetOf(meld, index))]));
            x += width + MeldGap + (IsContracted(meld.Id) ? HIGHLIGHT_SPACING : 0);
        }
        return places;
    }
}
