/*
 * Lets callers test a list position before an indexer would throw.
 */
namespace common;

public static class IndexExtensions
{
    public static bool ContainsIndex<T>(this IList<T> list, int index) => index >= 0 && index < list.Count;
}
