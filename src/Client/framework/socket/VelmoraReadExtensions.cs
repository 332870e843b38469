using System.Diagnostics.CodeAnalysis;
using common.comm;

namespace Velmora.Bits.SocketNetworking;

/// <summary>
/// The readers that framework features need beside <see cref="MessageReadExtensions"/>. The "Try" forms return their default
/// for a position past the end; a negative position or a text that is no number still raises an error.
/// </summary>
public static class VelmoraReadExtensions
{
    public static int TryGetInt(this MMessage from, int x) => from.EndsBefore(x) ? 0 : from.GetInt(x);

    /// <summary>Unlike the other forms, this one also returns the default for an empty member.</summary>
    public static int TryGetInt(this CompositeParam from, int x, int defaultValue = 0) =>
        from.EndsBefore(x) || from.Get(x).IsEmpty() ? defaultValue : from.GetInt(x);

    public static long TryGetLong(this CompositeParam from, int x, long defaultValue = 0) => from.EndsBefore(x) ? defaultValue : from.GetLong(x);

    public static string TryGetString(this IParams from, int x, string defaultValue = "") => from.EndsBefore(x) ? defaultValue : from.GetString(x);

    public static bool TryGetBool(this IParams from, int x, bool defaultValue = false) => from.EndsBefore(x) ? defaultValue : from.GetBool(x);

    public static bool IsNullOrEmpty([NotNullWhen(false)] this ParamList? list) => list is null or [];

    /// <summary>False past the end, where the same question to a message or a list raises an error.</summary>
    public static bool IsComp(this CompositeParam from, int x) => from.ContainsComp(x);

    /// <summary>True for a composite with at least one member that is not empty.</summary>
    public static bool IsFullComp(this MMessage from, int x) => from.IsComp(x) && !from.IsEmptyComp(x);

    /// <summary>True for a composite with at least one member that is not empty; false past the end.</summary>
    public static bool IsFullComp(this CompositeParam from, int x) => from.IsComp(x) && !from.IsEmptyComp(x);

    /// <summary>Empty members are left out.</summary>
    public static List<long> ToLongList(this CompositeParam block) => [.. block.Items<SimpleParam>().NoneEmpty().Select(item => item.ToLong())];

    /// <inheritdoc cref="ToLongList"/>
    public static List<bool> ToBoolList(this CompositeParam block) => [.. block.Items<SimpleParam>().NoneEmpty().Select(item => item.ToBool())];

    /// <summary>Empty for null and for a composite of empty members. An empty member among numbers is an error.</summary>
    public static List<int> AsIntList(this CompositeParam? block) =>
        block == null || block.IsEmptyComp() ? [] : [.. block.Items<SimpleParam>().Select(item => item.ToInt())];

    private static bool EndsBefore(this IParams from, int x) => x >= from.Params.Count;
}
