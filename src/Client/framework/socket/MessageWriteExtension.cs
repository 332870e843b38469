/*
 * Builds outgoing parameters in three steps: Convert turns values into texts, Composite wraps a
 * list of them into a block, and the generic Add appends the result to the target's list. The
 * other adding methods all end in that Add. A returned block is the very object in the message, so
 * a caller can go on filling it.
 */
using System.Globalization;
using common.comm;

namespace Velmora.Bits.SocketNetworking;

/// <summary>Appends typed values to a message, a composite or a list of parameters, and returns what was appended.</summary>
public static class MessageWriteExtension
{
    /// <summary>One object in all messages: never add to it.</summary>
    private static readonly CompositeParam emptyComp = new();

    public static T Add<T>(this IParams to, T param) where T : Param
    {
        to.Params.Add(param);
        return param;
    }

    /// <summary>Null becomes the empty text.</summary>
    public static SimpleParam Add(this IParams to, string? value) => to.Add(Convert(value));

    public static SimpleParam Add(this IParams to, long value) => to.Add(Convert(value));

    public static SimpleParam Add(this IParams to, float value) => to.Add(Convert(value));

    public static CompositeParam AddComp(this IParams to, CompositeParam param) => to.Add(param);

    public static CompositeParam AddComp(this IParams to, IEnumerable<string?> values) => to.Add(Composite(Convert(values)));

    public static CompositeParam AddComp(this IParams to, IEnumerable<int> values) => to.Add(Composite(Convert(values)));

    /// <summary>
    /// Rows 1,2 and 3 become {{1,2},{3}}. An empty row is written as {}, which ToIntMatrix leaves
    /// out when reading.
    /// </summary>
    public static CompositeParam AddMatrix(this IParams to, IEnumerable<IEnumerable<int>> rows) => to.Add(Composite(Convert(rows)));

    public static void AddEmpty(this IParams to) => to.Add("");

    public static void AddEmptyComp(this IParams to) => to.Add(emptyComp);

    public static SimpleParam Convert(string? value) => new(value ?? "");

    public static SimpleParam Convert(long value) => new(value);

    /// <summary>
    /// A culture with a decimal comma would write 1.5 as "1,5", which has the parameter delimiter
    /// in it.
    /// </summary>
    public static SimpleParam Convert(float value) => new(value.ToString(CultureInfo.InvariantCulture));

    public static ParamList Convert(IEnumerable<string?> values) => [.. values.Select(Convert)];

    /// <summary>
    /// The lambda widens int to long; the bare method name wouldn't compile here.
    /// </summary>
    public static ParamList Convert(IEnumerable<int> values) => [.. values.Select(value => Convert(value))];

    public static ParamList Convert(IEnumerable<IEnumerable<int>> rows) => [.. rows.Select(row => Composite(Convert(row)))];

    private static CompositeParam Composite(ParamList members) => new() { Params = members };
}
