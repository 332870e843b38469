/*
 * Helpers to read, remove, step through and refill lists, and to test lists and arrays for null or
 * no content. GetOrDefault answers an index that ContainsIndex rejects with a default, while Next
 * throws for a list without elements or an element it lacks.
 */
using System.Diagnostics.CodeAnalysis;

namespace common;

public static class ListExtensions
{
    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] this IList<T>? self) => self == null || self.Count == 0;

    public static T? GetOrDefault<T>(this IList<T> self, int index) => self.ContainsIndex(index) ? self[index] : default;

    public static T GetOrDefault<T>(this IList<T> self, int index, T defaultValue) => self.ContainsIndex(index) ? self[index] : defaultValue;

    public static T RemoveItem<T>(this IList<T> self, T item)
    {
        // Takes out the first equal entry at most; the item comes back even if the list didn't
        // hold it.
        self.Remove(item);
        return item;
    }

    public static T RemoveItemAt<T>(this IList<T> self, int iIndexToRemove)
    {
        // Read before the removal, after which this index belongs to the next element.
        var item = self[iIndexToRemove];
        self.RemoveAt(iIndexToRemove);
        return item;
    }

    /// <summary>The element after <paramref name="current"/>. After the last one comes the first, or without <paramref name="wrap"/> the last again.</summary>
    public static T Next<T>(this IList<T> self, T current, bool wrap)
    {
        if (self.IsNullOrEmpty())
            throw new ArgumentNullException(null, "list is null or empty");
        var position = self.IndexOf(current);
        if (position < 0)
            throw new ArgumentException($"current:{current} is not a part of list:{self.Join(",")}");
        // With three elements and the last as current, position is 2: wrapping gives 3 % 3 = 0,
        // otherwise Min(3, 2) stays at 2.
        return wrap ? self[(position + 1) % self.Count] : self[Math.Min(position + 1, self.Count - 1)];
    }

    /// <summary>Replaces the content, in the same list if there is one.</summary>
    public static List<T> Reset<T>(this List<T>? self, IEnumerable<T>? newValue)
    {
        self ??= [];
        // Clearing comes before newValue is read, so it must not be this list or a lazy query over
        // it.
        self.Clear();
        if (newValue != null)
            self.AddRange(newValue);
        return self;
    }
}

public static class ArrayExtensions
{
    public static bool IsNullOrEmpty([NotNullWhen(false)] this Array? array) => array == null || array.Length == 0;
}
