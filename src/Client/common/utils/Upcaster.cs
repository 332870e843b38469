using System.Reflection;

namespace common.utils;

public static class Upcaster
{
    /// <summary>Copies every public field of a record into one of a derived type.</summary>
    public static void UpCast<TSource>(TSource source, object? target) where TSource : notnull
    {
        if (target == null)
            throw new ArgumentException("target object does not derive from source!");
        foreach (var field in typeof(TSource).GetFields(BindingFlags.Instance | BindingFlags.Public))
            target.GetType().GetField(field.Name)!.SetValue(target, field.GetValue(source));
    }
}
