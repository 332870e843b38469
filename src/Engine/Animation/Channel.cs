using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>One number of a node or component, as clips read and set it.</summary>
internal sealed class Channel(TreeObject owner, Func<float> get, Action<float> set, bool isSwitch)
{
    private float offset, last = float.NaN;

    public bool IsAlive => owner.IsAlive();

    /// <summary>Can't be half way.</summary>
    public bool IsSwitch => isSwitch;

    public float Get(bool asOffset) => !asOffset ? get() : get() == last ? offset : 0;

    public void Set(float value, bool asOffset)
    {
        if (!asOffset)
        {
            set(value);
            return;
        }
        // Whoever set the place since, usually a layout, decided where things stand from now on.
        var now = get();
        var rest = now == last ? now - offset : now;
        offset = value;
        set(rest + value);
        last = get();
    }

    /// <summary>The channel for a member or a part of one ("Position.X"), or null with what is wrong.</summary>
    public static Channel? Open(TreeObject owner, string name, out string? problem)
    {
        var dot = name.IndexOf('.');
        var (memberName, part) = dot < 0 ? (name, "") : (name[..dot], name[(dot + 1)..].ToLowerInvariant());
        problem = null;
        if (Members.Of(owner.GetType()).Find(memberName) is not { } member)
            problem = $"{owner.GetType().Name} has no settable member '{memberName}'";
        else if (Open(owner, member, part) is { } channel)
            return channel;
        else
            problem = $"'{name}' is no number, switch, or part of a place or colour, but {member.Type.Name}";
        return null;
    }

    private static Channel? Open(TreeObject owner, Member member, string part)
    {
        if (part == "")
        {
            return member.Type switch
            {
                var type when type == typeof(float) => new(owner, member.Getter<float>(owner), member.Setter<float>(owner), false),
                var type when type == typeof(double) => Open<double>(v => (float)v, (_, v) => v),
                var type when type == typeof(int) => Open<int>(v => v, (_, v) => (int)MathF.Round(v)),
                var type when type == typeof(bool) => Open<bool>(v => v ? 1 : 0, (_, v) => v >= .5f, true),
                _ => null,
            };
        }
        return (member.Type, part) switch
        {
            var (type, _) when type == typeof(Vector2) => part switch
            {
                "x" => Open<Vector2>(v => v.X, (all, v) => all with { X = v }),
                "y" => Open<Vector2>(v => v.Y, (all, v) => all with { Y = v }),
                _ => null,
            },
            var (type, _) when type == typeof(Vector3) => part switch
            {
                "x" => Open<Vector3>(v => v.X, (all, v) => all with { X = v }),
                "y" => Open<Vector3>(v => v.Y, (all, v) => all with { Y = v }),
                "z" => Open<Vector3>(v => v.Z, (all, v) => all with { Z = v }),
                _ => null,
            },
            var (type, _) when type == typeof(SKColorF) => part switch
            {
                "red" => Open<SKColorF>(v => v.Red, (all, v) => new(v, all.Green, all.Blue, all.Alpha)),
                "green" => Open<SKColorF>(v => v.Green, (all, v) => new(all.Red, v, all.Blue, all.Alpha)),
                "blue" => Open<SKColorF>(v => v.Blue, (all, v) => new(all.Red, all.Green, v, all.Alpha)),
                "alpha" => Open<SKColorF>(v => v.Alpha, (all, v) => all.WithAlpha(v)),
                _ => null,
            },
            _ => null,
        };

        Channel Open<T>(Func<T, float> read, Func<T, float, T> write, bool isSwitch = false)
        {
            var (get, set) = (member.Getter<T>(owner), member.Setter<T>(owner));
            return new(owner, () => read(get()), v => set(write(get(), v)), isSwitch);
        }
    }
}
