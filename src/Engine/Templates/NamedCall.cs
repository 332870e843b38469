using System.Reflection;

namespace Engine;

/// <summary>A listener that a template names. Copies of a node find it by this class and lead it to their own parts.</summary>
internal sealed class NamedCall(Component target, MethodInfo operation, object? argument)
{
    private static readonly MethodInfo WithValue = typeof(NamedCall).GetMethod(nameof(RunWith), BindingFlags.Instance | BindingFlags.NonPublic)!;
    private static readonly MethodInfo Plain = typeof(NamedCall).GetMethod(nameof(Run), BindingFlags.Instance | BindingFlags.NonPublic)!;

    private readonly bool takesValue = operation.GetParameters().Length > 0 && argument == null;

    public Component Target => target;

    /// <summary>The method of this class that fits a delegate type, an Action with a value or without.</summary>
    public static MethodInfo? RunnerFor(Type type)
    {
        var invoke = type.GetMethod("Invoke");
        if (invoke == null || invoke.ReturnType != typeof(void))
            return null;
        return invoke.GetParameters() switch
        {
            [] => Plain,
            [var value] => WithValue.MakeGenericMethod(value.ParameterType),
            _ => null,
        };
    }

    public NamedCall On(Component other) => new(other, operation, argument);

    private void Run()
    {
        if (target.IsAlive())
            Operations.Invoke(target, operation, argument);
    }

    private void RunWith<T>(T value)
    {
        if (target.IsAlive())
            Operations.Invoke(target, operation, takesValue ? value : argument);
    }
}
