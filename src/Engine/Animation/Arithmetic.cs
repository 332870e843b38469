/*
 * Gives tweens one way to compute with numbers, vectors and colours. A table maps each supported
 * type to its functions for adding, scaling and measuring, and subtraction and interpolation are
 * derived from these. Code asks for the set of its type through Of, which throws for a type that
 * isn't in the table.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>How values of a type are added, scaled and measured, so that tweens can move them.</summary>
internal sealed record Arithmetic<T>(Func<T, T, T> Add, Func<T, double, T> Scale, Func<T, double> Size)
{
    public T Subtract(T a, T b) => Add(a, Scale(b, -1));

    /// <summary>Exact at both ends.</summary>
    public T Between(T a, T b, double part) => part == 1 ? b : Add(a, Scale(Subtract(b, a), part));
}

internal static class Arithmetic
{
    /// <summary>
    /// Held as object because T differs from entry to entry; the cast in Of relies on each key
    /// being the T of its value. Whole numbers round to the nearest, halves to the even one: 5
    /// scaled by 0.5 gives 2.
    /// </summary>
    private static readonly Dictionary<Type, object> Known = new()
    {
        [typeof(float)] = new Arithmetic<float>((a, b) => a + b, (a, f) => (float)(a * f), a => Math.Abs(a)),
        [typeof(double)] = new Arithmetic<double>((a, b) => a + b, (a, f) => a * f, Math.Abs),
        [typeof(int)] = new Arithmetic<int>((a, b) => a + b, (a, f) => (int)Math.Round(a * f), a => Math.Abs((double)a)),
        [typeof(long)] = new Arithmetic<long>((a, b) => a + b, (a, f) => (long)Math.Round(a * f), a => Math.Abs((double)a)),
        [typeof(Vector2)] = new Arithmetic<Vector2>((a, b) => a + b, (a, f) => a * (float)f, a => a.Length()),
        [typeof(Vector3)] = new Arithmetic<Vector3>((a, b) => a + b, (a, f) => a * (float)f, a => a.Length()),
        [typeof(SKColorF)] = new Arithmetic<SKColorF>(
            (a, b) => new(a.Red + b.Red, a.Green + b.Green, a.Blue + b.Blue, a.Alpha + b.Alpha),
            (a, f) => new((float)(a.Red * f), (float)(a.Green * f), (float)(a.Blue * f), (float)(a.Alpha * f)),
            a => new Vector4(a.Red, a.Green, a.Blue, a.Alpha).Length()),
    };

    public static Arithmetic<T> Of<T>() => Known.TryGetValue(typeof(T), out var known)
        ? (Arithmetic<T>)known
        : throw new NotSupportedException($"A {typeof(T).Name} can't be tweened; there is {string.Join(", ", Known.Keys.Select(type => type.Name))}.");
}
