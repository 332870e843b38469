using System.Globalization;

namespace sideGames;

public enum GameEnum { Slots_3 = 0, Slots_5 = 1, BlackJack = 2, Roulette = 3 }

/// <summary>What a machine and its server send each other, with the names of the JSON members.</summary>
public static class SlotStructureClass
{
    /// <param name="sMId">The machine's number.</param>
    public sealed record SmidClass(int sMId);

    /// <param name="tBt">The bet, in coins.</param>
    public sealed record tBtClass(int tBt);

    public sealed record InitThreeReelsSlot
    {
        public string? sts { get; init; }

        /// <summary>The player's balance.</summary>
        public long cBe { get; init; }

        /// <summary>The number of that balance.</summary>
        public long cBNr { get; init; }

        /// <summary>The bet that is chosen at first, as an index into <see cref="bLt"/>.</summary>
        public int iTIx { get; init; }

        /// <summary>The bets, the lowest first.</summary>
        public List<int> bLt { get; init; } = [];
        public List<float> pTMr { get; init; } = [];
        public int fSAe { get; init; }

        /// <summary>The number of an error, or 0.</summary>
        public int eNr { get; init; }
        public string? msg { get; init; }
    }

    public sealed record InitThreeReelsSlotClass
    {
        public InitThreeReelsSlot? initThreeReelsSlot { get; init; }
        public InitThreeReelsSlot? initFiveReelsSlot { get; init; }
    }

    public sealed record SpinThreeReelsSlot
    {
        public string? sts { get; init; }

        /// <summary>The balance after the spin, with the win.</summary>
        public long cBe { get; init; }

        /// <summary>The number of that balance.</summary>
        public long cBNr { get; init; }

        /// <summary>The whole win.</summary>
        public int tPt { get; init; }

        /// <summary>The names on the reels: three for each, from the left and from the top.</summary>
        public List<string> sRt { get; init; } = [];

        /// <summary>The win of each line.</summary>
        public List<int> lPts { get; init; } = [];

        /// <summary>Free games that are left, of <see cref="fSWn"/>.</summary>
        public int fSLt { get; init; }
        public int fSWn { get; init; }
        public int eNr { get; init; }
        public string? msg { get; init; }
    }

    public sealed record SpinThreeReelsSlotClass
    {
        public SpinThreeReelsSlot? spinThreeReelsSlot { get; init; }
        public SpinThreeReelsSlot? spinFiveReelsSlot { get; init; }
    }

    /// <param name="ReelValues">The three names of one reel, the top one first.</param>
    public sealed record RealValueClass(string[] ReelValues);
}

/// <summary>One line: the row of each reel's result that it crosses, from 0 at the top. Templates write "0 1 1".</summary>
public sealed record WinLineElements(int[] ItemIndex) : IParsable<WinLineElements>
{
    public static WinLineElements Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out var line) ? line : throw new FormatException("write the row of each reel, such as '0 1 1'.");

    public static bool TryParse(string? s, IFormatProvider? provider, out WinLineElements result)
    {
        var words = (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var rows = Array.ConvertAll(words, word => int.TryParse(word, CultureInfo.InvariantCulture, out var row) ? row : -1);
        result = new(rows);
        return rows.Length > 0 && rows.All(row => row is >= 0 and <= 2);
    }
}
