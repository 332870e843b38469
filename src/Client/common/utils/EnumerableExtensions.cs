/*
 * Small additions to LINQ for loops, searches and emptiness tests. Each call enumerates its source
 * afresh, so a lazy query is evaluated again each time. The loops and searches run at once,
 * whereas NotNull is deferred until its result is read.
 */
namespace common;

public static class EnumerableExtensions
{
    /// <summary>The elements as text with the separator between them; an absent one is empty.</summary>
    public static string Join<T>(this IEnumerable<T> self, string seperator) => string.Join(seperator, self);

    public static void Each<T>(this IEnumerable<T> source, Action<T> fn)
    {
        foreach (var item in source)
            fn(item);
    }

    /// <summary>
    /// The second argument counts from 0 in the order of enumeration.
    /// </summary>
    public static void Each<T>(this IEnumerable<T> source, Action<T, int> fn)
    {
        var index = 0;
        foreach (var item in source)
            fn(item, index++);
    }

    /// <summary>-1 when no element is accepted.</summary>
    public static int FindIndex<T>(this IEnumerable<T> items, Func<T, bool> predicate)
    {
        // Checked up front, so that a null predicate fails even for an empty sequence.
        ArgumentNullException.ThrowIfNull(items);
        ArgumentNullException.ThrowIfNull(predicate);
        var index = 0;
        foreach (var item in items)
        {
            if (predicate(item))
                return index;
            index++;
        }
        return -1;
    }

    /// <summary>
    /// Uses the type's default equality, which also allows searching for null; gives the first
    /// match or -1.
    /// </summary>
    public static int IndexOf<T>(this IEnumerable<T> items, T item) => items.FindIndex(each => EqualityComparer<T>.Default.Equals(each, item));

    public static bool None<T>(this IEnumerable<T> source) => !source.Any();

    /// <summary>
    /// True for an empty source as well; stops at the first element that is accepted.
    /// </summary>
    public static bool None<T>(this IEnumerable<T> source, Func<T, bool> predicate) => !source.Any(predicate);

    /// <summary>
    /// OfType skips nulls and also makes the element type non-nullable.
    /// </summary>
    public static IEnumerable<T> NotNull<T>(this IEnumerable<T?> source) where T : class => source.OfType<T>();
}
