namespace rummy.rules;

/// <summary>
/// Many small counts in one number, a lane of some bits for each. One subtraction then takes a whole meld from a hand.
/// The top bit of each lane stays free, and so does the number's own top bit.
/// </summary>
internal readonly struct Lanes
{
    private readonly int bits;
    private readonly UInt128 guards;

    public Lanes(int bits)
    {
        this.bits = bits;
        Count = 127 / bits;
        for (int lane = 0; lane < Count; lane++)
            guards |= One(lane) << (bits - 1);
    }

    public int Count { get; }

    public UInt128 One(int lane) => UInt128.One << (bits * lane);

    /// <summary>Every bit of a lane.</summary>
    public UInt128 All(int lane) => One(lane + 1) - One(lane);

    /// <summary>The lowest lane in use.</summary>
    public int First(UInt128 counts) => (int)UInt128.TrailingZeroCount(counts) / bits;

    public bool Holds(UInt128 counts, UInt128 wanted) => (((counts | guards) - wanted) & guards) == guards;
}
