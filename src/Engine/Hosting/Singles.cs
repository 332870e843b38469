namespace Engine;

/// <summary>
/// The components of which a host has one each: controllers, managers, the views of the current scene. A component registers
/// in <c>OnCreated</c>, is found by its own class and by every base class, and is forgotten when it is destroyed.
/// </summary>
public static class Singles
{
    /// <summary>Registers the component unless a <typeparamref name="T"/> is registered already.</summary>
    /// <returns>False if the older one stays.</returns>
    public static bool First<T>(T component) where T : Component
    {
        if (Find<T>(component.Host) != null)
            return false;
        Newest(component);
        return true;
    }

    /// <summary>Registers the component in front of all older ones. If it is destroyed before them, they are found again.</summary>
    public static void Newest(Component component)
    {
        var host = component.Host;
        host.Singles = [component, .. host.Singles];
        component.AtEnd(() => host.Singles = [.. host.Singles.Where(other => other != component)]);
    }

    /// <summary>For services that live as long as the program. Throws if there is no such component.</summary>
    public static T Get<T>() where T : Component =>
        Find<T>() ?? throw new InvalidOperationException($"There is no {typeof(T).Name}: it was not added yet, or has been destroyed.");

    /// <summary>For what lives in a scene, or may not exist yet. Null if there is no such component.</summary>
    public static T? Find<T>() where T : Component => Find<T>(Host.Current);

    private static T? Find<T>(Host host) where T : Component
    {
        foreach (var component in host.Singles)
        {
            if (component is T found && found.IsAlive())
                return found;
        }
        return null;
    }
}

public abstract partial class Host
{
    /// <summary>The newest first. The array is replaced and never changed, so that other threads can look for the logger.</summary>
    internal Component[] Singles { get; set; } = [];
}
