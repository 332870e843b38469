/*
 * Turns the parameters of a message, a block or a list into typed values. Reads by place go
 * through Get, which checks the range, and the typed ones then through As, which checks the kind,
 * before a conversion such as ToInt parses the text. Forms with x and y fetch the block at x and
 * run the one-place form on it, since a block holds parameters itself. List and matrix forms go
 * through Items, and the numeric ones drop empty members with NoneEmpty before parsing, because an
 * empty text is no number.
 */
using System.Globalization;

namespace common.comm;

/// <summary>
/// Reads received parameters by their place: the one at x, or the one at y within the block at x. What isn't there or is of
/// the other kind raises an error, except where a question about it can be answered.
/// </summary>
public static class MessageReadExtensions
{
    /// <summary>
    /// A negative place fails just like one past the end. With three parameters, 0 to 2 are valid.
    /// </summary>
    public static Param Get(this IParams from, int x) => x >= 0 && x < from.Params.Count
        ? from.Params[x]
        : throw new ArgumentOutOfRangeException(nameof(x), x, $"There are only {from.Params.Count} parameters: {from.Params}");

    public static CompositeParam GetComp(this IParams from, int x) => from.Get(x).As<CompositeParam>();

    public static CompositeParam GetComp(this IParams from, int x, int y) => from.GetComp(x).GetComp(y);

    public static SimpleParam GetSimple(this IParams from, int x) => from.Get(x).As<SimpleParam>();

    public static SimpleParam GetSimple(this IParams from, int x, int y) => from.GetComp(x).GetSimple(y);

    /// <summary>
    /// Goes through GetSimple because a block's own Value is the empty text: reading that directly
    /// would hide a wrong kind.
    /// </summary>
    public static string GetString(this IParams from, int x) => from.GetSimple(x).Value;

    public static string GetString(this IParams from, int x, int y) => from.GetSimple(x, y).Value;

    public static int GetInt(this IParams from, int x) => from.GetSimple(x).ToInt();

    public static int GetInt(this IParams from, int x, int y) => from.GetSimple(x, y).ToInt();

    public static long GetLong(this IParams from, int x) => from.GetSimple(x).ToLong();

    public static long GetLong(this IParams from, int x, int y) => from.GetSimple(x, y).ToLong();

    public static float GetFloat(this IParams from, int x) => from.GetSimple(x).ToFloat();

    public static float GetFloat(this IParams from, int x, int y) => from.GetSimple(x, y).ToFloat();

    public static bool GetBool(this IParams from, int x) => from.GetSimple(x).ToBool();

    public static bool GetBool(this IParams from, int x, int y) => from.GetSimple(x, y).ToBool();

    /// <summary>
    /// Empty text or "1.5" raises a FormatException, a number beyond the range of int an
    /// OverflowException. The invariant culture keeps the result independent of the device's
    /// language.
    /// </summary>
    public static int ToInt(this SimpleParam param) => int.Parse(param.Value, NumberStyles.Integer, CultureInfo.InvariantCulture);

    public static long ToLong(this SimpleParam param) => long.Parse(param.Value, NumberStyles.Integer, CultureInfo.InvariantCulture);

    /// <summary>
    /// The point is the decimal sign on every device, and exponents are accepted: "1.5e3" gives
    /// 1500.
    /// </summary>
    public static float ToFloat(this SimpleParam param) => float.Parse(param.Value, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture);

    /// <summary>
    /// Numbers only: "0" is false, "1" and "-1" are true, while the word "true" raises a
    /// FormatException.
    /// </summary>
    public static bool ToBool(this SimpleParam param) => param.ToInt() != 0;

    /// <summary>Empty items are left out.</summary>
    public static List<int> ToIntList(this CompositeParam block) => [.. block.Items<SimpleParam>().NoneEmpty().Select(ToInt)];

    /// <inheritdoc cref="ToIntList"/>
    public static List<float> ToFloatList(this CompositeParam block) => [.. block.Items<SimpleParam>().NoneEmpty().Select(ToFloat)];

    /// <summary>All items; a block within gives an empty text.</summary>
    public static List<string> ToStringList(this CompositeParam block) => [.. block.Params.Select(item => item.Value)];

    /// <summary>
    /// A new list of the same parameter objects. Empty ones stay, so places match those in the
    /// block.
    /// </summary>
    public static List<Param> ToObjectList(this CompositeParam block) => [.. block.Params];

    /// <summary>Empty rows are left out.</summary>
    public static List<List<int>> ToIntMatrix(this CompositeParam block) => [.. block.Items<CompositeParam>().NoneEmpty().Select(ToIntList)];

    /// <inheritdoc cref="ToIntMatrix"/>
    public static List<List<float>> ToFloatMatrix(this CompositeParam block) => [.. block.Items<CompositeParam>().NoneEmpty().Select(ToFloatList)];

    /// <inheritdoc cref="ToIntMatrix"/>
    public static List<List<Param>> ToObjectMatrix(this CompositeParam block) => [.. block.Items<CompositeParam>().NoneEmpty().Select(ToObjectList)];

    /// <summary>All rows, also empty ones.</summary>
    public static List<List<string>> ToStringMatrix(this CompositeParam block) => [.. block.Items<CompositeParam>().Select(ToStringList)];

    /// <summary>
    /// Runs lazily: a text among the blocks raises its error only when the result is enumerated.
    /// Empty blocks reach the converter too.
    /// </summary>
    public static IEnumerable<T> Select<T>(this CompositeParam block, Func<CompositeParam, T> converter) => block.Items<CompositeParam>().Select(converter);

    /// <summary>
    /// Later items move up, so "5,,7" gives 5 and 7 at places 0 and 1. Don't use it where the place
    /// carries meaning.
    /// </summary>
    public static IEnumerable<T> NoneEmpty<T>(this IEnumerable<T> items) where T : Param => items.Where(item => !item.IsEmpty());

    /// <summary>False past the end.</summary>
    public static bool ContainsComp(this IParams from, int x) => x < from.Params.Count && from.Get(x) is CompositeParam;

    /// <inheritdoc cref="ContainsComp(IParams, int)"/>
    public static bool ContainsComp(this IParams from, int x, int y) => from.ContainsComp(x) && from.GetComp(x).ContainsComp(y);

    /// <summary>A block is empty when nothing in it says anything.</summary>
    public static bool IsEmpty(this Param? param) => param is not CompositeParam block ? param is null or { Value: "" } : block.Params.All(IsEmpty);

    /// <summary>True past the end.</summary>
    public static bool IsEmpty(this IParams from, int x) => !from.Params.ContainsIndex(x) || from.Get(x).IsEmpty();

    /// <inheritdoc cref="IsEmpty(IParams, int)"/>
    public static bool IsEmpty(this IParams from, int x, int y) => !from.Params.ContainsIndex(x) || from.GetComp(x).IsEmpty(y);

    /// <summary>
    /// Looks into nested blocks: {,{}} counts as empty, {,{0}} doesn't. Without any parameters the
    /// answer is true.
    /// </summary>
    public static bool IsEmptyComp(this IParams from) => from.Params.All(IsEmpty);

    /// <summary>True past the end.</summary>
    public static bool IsEmptyComp(this IParams from, int x) => !from.Params.ContainsIndex(x) || from.GetComp(x).IsEmptyComp();

    /// <inheritdoc cref="IsEmptyComp(IParams, int)"/>
    public static bool IsEmptyComp(this IParams from, int x, int y) => !from.Params.ContainsIndex(x) || from.GetComp(x).IsEmptyComp(y);

    /// <summary>
    /// Raises an error outside the list, because Get runs first. ContainsComp answers false past
    /// the end instead.
    /// </summary>
    public static bool IsComp(this IParams from, int x) => from.Get(x) is CompositeParam;

    /// <summary>
    /// Only x must exist. A text at x, or a y outside the block, gives false: the index check has
    /// to come before the inner IsComp, which would raise an error.
    /// </summary>
    public static bool IsComp(this IParams from, int x, int y) => from.Get(x) is CompositeParam block && block.Params.ContainsIndex(y) && block.IsComp(y);

    /// <summary>
    /// Checks each item's kind as it is enumerated, so items before a wrong one may already have
    /// been processed.
    /// </summary>
    internal static IEnumerable<T> Items<T>(this CompositeParam block) where T : Param => block.Params.Select(As<T>);

    /// <summary>
    /// A parameter is either a text or a block, so the kind found also tells which one was
    /// expected.
    /// </summary>
    private static T As<T>(this Param param) where T : Param => param as T
        ?? throw new InvalidCastException($"'{param}' is {(param is SimpleParam ? "a text where a block" : "a block where a text")} belongs.");
}
