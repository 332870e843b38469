using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>
/// Operations of components that templates, clips and delayed calls name in text: public methods that a component's own
/// classes declare, with no parameter or one. The engine's own operations of <see cref="Component"/> can't be named.
/// </summary>
public static class Operations
{
    private static readonly ConcurrentDictionary<(Type, string), MethodInfo[]> Known = new();

    public static MethodInfo? Find(Type component, string name, Type? argument = null) =>
        All(component, name).FirstOrDefault(m => m.GetParameters() is var p
            && (argument == null ? p.Length == 0 : p.Length == 1 && p[0].ParameterType.IsAssignableFrom(argument)));

    /// <summary>The operations of one name, with a parameter and without.</summary>
    public static IReadOnlyList<MethodInfo> All(Type component, string name) =>
        Known.GetOrAdd((component, name), static key => key.Item1
                .GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.FlattenHierarchy)
                .Where(m => m.Name == key.Item2 && !m.IsGenericMethod && m.GetParameters().Length <= 1
                            && m.GetBaseDefinition().DeclaringType is { } from && from != typeof(Component) && from != typeof(TreeObject) && from != typeof(object))
                .ToArray());

    /// <summary>Names that could have been meant, for an error message.</summary>
    public static IEnumerable<string> Names(Type component) =>
        component.GetMethods(BindingFlags.Instance | BindingFlags.Public).Select(m => m.Name).Distinct()
            .Where(name => !name.Contains('_') && All(component, name).Count > 0).Order();

    public static Action Bind(Component target, string name)
    {
        var method = Find(target.GetType(), name)
            ?? throw new ArgumentException($"{target}: there is no operation '{name}' without parameters; it has {string.Join(", ", Names(target.GetType()))}.");
        if (method.ReturnType == typeof(void))
            return method.CreateDelegate<Action>(target);
        return () => Invoke(target, method, null);
    }

    /// <summary>Calls an operation; a returned routine is run on the component, the errors of a task are logged.</summary>
    public static void Invoke(Component target, MethodInfo method, object? argument)
    {
        var result = method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, method.GetParameters().Length == 0 ? null : [argument], null);
        if (result is System.Collections.IEnumerator routine)
            target.Run(routine);
        else if (result is Task task)
            Follow(task);
    }

    // What nobody awaits throws into the context, and the main thread's reports it.
    private static async void Follow(Task task) => await task;
}
