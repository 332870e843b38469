using System.Collections.Concurrent;

namespace Engine;

/// <summary>Tells which members lead to parts of the tree, alone or in lists: templates fill them, copies lead them to their own parts.</summary>
internal static class PartTypes
{
    // Reflection is slow, and a screen asks thousands of times.
    private static readonly ConcurrentDictionary<Type, Type?> Items = new();

    public static bool IsPart(Type type) => type == typeof(Node) || type == typeof(Component) || type.IsSubclassOf(typeof(Component));

    /// <summary>What a list or array holds; null for other types.</summary>
    public static Type? ItemOf(Type type) => Items.GetOrAdd(type, static type =>
    {
        if (type.IsArray)
            return type.GetElementType();
        return type.IsGenericType && type.GetGenericArguments() is [var item] && type.IsAssignableFrom(typeof(List<>).MakeGenericType(item)) ? item : null;
    });

    /// <summary>A part, a template, or a list of them.</summary>
    public static bool IsReference(Type type) => (ItemOf(type) ?? type) is var item && (IsPart(item) || item == typeof(Template));

    /// <summary>A list or array of that type with these items.</summary>
    public static object MakeList(Type type, Type item, IReadOnlyList<object?> items)
    {
        var array = Array.CreateInstance(item, items.Count);
        for (var i = 0; i < items.Count; i++)
            array.SetValue(items[i], i);
        return type.IsArray ? array : Activator.CreateInstance(typeof(List<>).MakeGenericType(item), array)!;
    }
}
