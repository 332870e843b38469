/*
 * Turns the name of a member, or of one part of it, into a pair of functions that read and set it
 * as a float. Open and FaultOf both go through Find, which looks up the member and then picks a
 * maker from Kinds by the member's type and the part. Open runs that maker for the given owner,
 * while FaultOf needs just a type and keeps the message.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>One number of a node or component, as clips read and set it.</summary>
internal sealed class Channel(TreeObject owner, Func<float> get, Action<float> set, bool isSwitch)
{
    public bool IsAlive => owner.IsAlive();

    /// <summary>Can't be half way.</summary>
    public bool IsSwitch => isSwitch;

    public float Value { get => get(); set => set(value); }

    /// <summary>The channel for a member or a part of one ("Position.X"), or null with what is wrong.</summary>
    public static Channel? Open(TreeObject owner, string name, out string? fault)
    {
        // Without a fault both member and make are set, which the next line relies on.
        fault = Find(owner.GetType(), name, out var member, out var make);
        return fault == null ? make!(owner, member!) : null;
    }

    /// <summary>What is wrong with the name of a member in a track; null if clips can set it.</summary>
    public static string? FaultOf(Type owner, string name) => Find(owner, name, out _, out _);

    private static string? Find(Type owner, string name, out Member? member, out Func<TreeObject, Member, Channel>? make)
    {
        // "Position.X" gives "Position" and "x"; "Opacity" gives "Opacity" and an empty part. The
        // part is lower-cased to match the keys of Kinds.
        var dot = name.IndexOf('.');
        var (whole, part) = dot < 0 ? (name, "") : (name[..dot], name[(dot + 1)..].ToLowerInvariant());
        make = null;
        member = Members.Of(owner).Find(whole);
        if (member == null)
            return $"{owner.Name} has no '{whole}' that can be set.{Nearest.Hint(whole, Members.Of(owner).All.Select(m => m.Name))}";
        if (Kinds.TryGetValue((member.Type, part), out make))
            return null;
        // A copy, as a lambda can't capture an out parameter.
        var type = member.Type;
        // For a Vector2 named without a part this holds x and y, and the message offers both. For
        // a float written with a part it holds one empty string, and the message offers nothing.
        var parts = Kinds.Keys.Where(kind => kind.Item1 == type).Select(kind => kind.Item2).ToArray();
        return parts.Length == 0
            ? $"clips can't set '{whole}', which is a {type.Name}: they set numbers, switches, and the parts of places and colours."
            : $"'{name}' is no number{(parts[0] == "" ? "" : $": write {string.Join(" or ", parts.Select(p => $"{whole}.{p}"))}")}.";
    }

    /// <summary>
    /// Parts must be in lower case here, or Find misses them. An int takes the nearest whole
    /// number, halves going to the even one (2.5 gives 2); a bool reads as 1 or 0.
    /// </summary>
    private static readonly Dictionary<(Type, string), Func<TreeObject, Member, Channel>> Kinds = new()
    {
        [(typeof(float), "")] = (owner, member) => new(owner, member.Getter<float>(owner), member.Setter<float>(owner), false),
        [(typeof(double), "")] = Part<double>(v => (float)v, (_, v) => v),
        [(typeof(int), "")] = Part<int>(v => v, (_, v) => (int)MathF.Round(v)),
        [(typeof(bool), "")] = Part<bool>(v => v ? 1 : 0, (_, v) => v >= .5f, true),
        [(typeof(Vector2), "x")] = Part<Vector2>(v => v.X, (all, v) => all with { X = v }),
        [(typeof(Vector2), "y")] = Part<Vector2>(v => v.Y, (all, v) => all with { Y = v }),
        [(typeof(Vector3), "x")] = Part<Vector3>(v => v.X, (all, v) => all with { X = v }),
        [(typeof(Vector3), "y")] = Part<Vector3>(v => v.Y, (all, v) => all with { Y = v }),
        [(typeof(Vector3), "z")] = Part<Vector3>(v => v.Z, (all, v) => all with { Z = v }),
        [(typeof(SKColorF), "red")] = Part<SKColorF>(v => v.Red, (all, v) => new(v, all.Green, all.Blue, all.Alpha)),
        [(typeof(SKColorF), "green")] = Part<SKColorF>(v => v.Green, (all, v) => new(all.Red, v, all.Blue, all.Alpha)),
        [(typeof(SKColorF), "blue")] = Part<SKColorF>(v => v.Blue, (all, v) => new(all.Red, all.Green, v, all.Alpha)),
        [(typeof(SKColorF), "alpha")] = Part<SKColorF>(v => v.Alpha, (all, v) => all.WithAlpha(v)),
    };

    /// <summary>
    /// Each set reads the whole value again and replaces one part, so channels for X and Y of the
    /// same vector don't undo each other.
    /// </summary>
    private static Func<TreeObject, Member, Channel> Part<T>(Func<T, float> read, Func<T, float, T> write, bool isSwitch = false) => (owner, member) =>
    {
        var (get, set) = (member.Getter<T>(owner), member.Setter<T>(owner));
        return new(owner, () => read(get()), v => set(write(get(), v)), isSwitch);
    };
}
