using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Which steps a component type takes part in, so that a step visits nobody in vain.</summary>
internal sealed record Hooks(bool Update, bool LateUpdate, bool Resized)
{
    private static readonly ConcurrentDictionary<Type, Hooks> Known = new();

    public static Hooks Of(Component component) => Known.GetOrAdd(component.GetType(), static type =>
        new Hooks(Has(type, nameof(Component.OnUpdate)), Has(type, nameof(Component.OnLateUpdate)), Has(type, nameof(Component.OnResized))));

    private static bool Has(Type type, string operation) =>
        type.GetMethod(operation, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);
}
