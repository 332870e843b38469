namespace common;

public static class Extension
{
    /// <summary>Takes an element out of the list.</summary>
    public static T Pop<T>(this IList<T>? list, int index) => (list ?? throw new ArgumentException("Can't add items to null List")).RemoveItemAt(index);
}
