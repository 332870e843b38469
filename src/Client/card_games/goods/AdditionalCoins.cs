namespace common.models;

/// <summary>A share of the coins won in the last games, paid on top.</summary>
public sealed class AdditionalCoins
{
    public enum ACType { None, Max, Sum }

    private bool m_isValueSet;

    public AdditionalCoins() { }

    public AdditionalCoins(ACType type, int percentage, int n_games, long value) => (Type, Percentage, N, Value) = (type, percentage, n_games, value);

    /// <summary>A kind that doesn't exist reads as none.</summary>
    public AdditionalCoins(int type, int percentage, int n_games, long value)
        : this(Enum.IsDefined((ACType)type) ? (ACType)type : ACType.None, percentage, n_games, value) { }

    public long Value { get; set; }

    public int Percentage { get; set; }

    /// <summary>How many of the last games count.</summary>
    public int N { get; set; }

    public ACType Type { get; set; }

    /// <summary>The coins are known, not only the share. Stays off while there are none.</summary>
    public bool IsValueSet
    {
        get => m_isValueSet;
        set => m_isValueSet = value && Value != 0;
    }

    /// <summary>Takes each number from the left side, or from the right one where the left has none.</summary>
    public static AdditionalCoins operator +(AdditionalCoins left, AdditionalCoins right) => new(
        left.Type == ACType.None ? right.Type : left.Type,
        left.Percentage == 0 ? right.Percentage : left.Percentage,
        left.N == 0 ? right.N : left.N,
        left.Value == 0 ? right.Value : left.Value)
    {
        IsValueSet = left.IsValueSet || right.IsValueSet,
    };

    public override string ToString() => $"[ExtraCoins: earn %{Percentage} from {Type} of last {N} games]";
}
