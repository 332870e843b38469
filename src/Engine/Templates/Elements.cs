using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>
/// Opens a component class to templates, with all classes derived from it. Other classes can't be named there, so that
/// downloaded content can't reach into the program.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ElementAttribute : Attribute
{
    /// <summary>The member that takes the text between the tags: <c>&lt;Text&gt;Hello&lt;/Text&gt;</c>.</summary>
    public string? Content { get; init; }
}

/// <summary>The component classes that templates can name.</summary>
public sealed class Elements
{
    private static readonly ConcurrentDictionary<Assembly, ILookup<string, Type>> Known = new();

    // Reading attributes is slow, and a screen asks thousands of times.
    private static readonly ConcurrentDictionary<Type, ElementAttribute?> Attributes = new();

    private readonly List<ILookup<string, Type>> open = [ClassesOf(typeof(Elements).Assembly)];

    /// <summary>Adds the classes of an assembly that have an <see cref="ElementAttribute"/> or inherit one.</summary>
    public void Add(Assembly assembly)
    {
        var classes = ClassesOf(assembly);
        if (!open.Contains(classes))
            open.Add(classes);
    }

    internal IEnumerable<string> Names => open.SelectMany(classes => classes).SelectMany(types => types).Where(IsOpen).Select(type => type.Name);

    /// <summary>Finds a class by its name, or by its full name if two have the same. Else <paramref name="fault"/> says what is wrong.</summary>
    internal Type? Find(string name, out string fault)
    {
        fault = "";
        var found = open.SelectMany(classes => classes[name[(name.LastIndexOf('.') + 1)..]]).ToArray();
        if (name.Contains('.'))
            found = [.. found.Where(type => name.Equals(type.FullName, StringComparison.OrdinalIgnoreCase))];
        var allowed = found.Where(IsOpen).ToArray();
        if (allowed.Length == 1)
            return allowed[0];
        if (allowed.Length > 1)
            fault = $"'{name}' can be {string.Join(" or ", allowed.Select(type => type.FullName))}: write the full name.";
        else if (found.Length > 0)
            fault = $"the class {found[0].Name} is not open to templates: give it or its base class [Element].";
        return null;
    }

    /// <summary>The class's own attribute or the one that it inherits; null if templates can't name it.</summary>
    internal static ElementAttribute? AttributeOf(Type type) => Attributes.GetOrAdd(type, static type => type.GetCustomAttribute<ElementAttribute>());

    private static bool IsOpen(Type type) => AttributeOf(type) != null;

    private static ILookup<string, Type> ClassesOf(Assembly assembly) => Known.GetOrAdd(assembly, static assembly => assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Component)) && type is { IsAbstract: false, ContainsGenericParameters: false })
        .ToLookup(type => type.Name, StringComparer.OrdinalIgnoreCase));
}
