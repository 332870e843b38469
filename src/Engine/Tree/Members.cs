using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>A public field or property that can be set: what templates fill, clips move and copies carry over.</summary>
public abstract class Member
{
    private readonly Lazy<bool> canBeNull;
    private readonly Lazy<ContentKind?> names;

    private Member(MemberInfo info, Type type)
    {
        Name = info.Name;
        Type = type;
        // Reading the annotations is slow, and few members are ever asked.
        canBeNull = new(() => !type.IsValueType && StateOf(info) != NullabilityState.NotNull || Nullable.GetUnderlyingType(type) != null);
        names = new(() => info.GetCustomAttribute<NamesAttribute>()?.Kind);
        Info = info;
    }

    public string Name { get; }
    public Type Type { get; }

    /// <summary>The name without the "m_" that many of the game's members begin with.</summary>
    public string PlainName => Name.StartsWith("m_", StringComparison.Ordinal) ? Name[2..] : Name;

    /// <summary>For its attributes.</summary>
    public MemberInfo Info { get; }

    /// <summary>Declared with a question mark.</summary>
    public bool CanBeNull => canBeNull.Value;

    /// <summary>What its text names, such as a picture; null if it names nothing.</summary>
    internal ContentKind? Names => names.Value;

    public abstract object? Get(object owner);

    public abstract void Set(object owner, object? value);

    /// <summary>For those who read one object's member again and again.</summary>
    public abstract Func<T> Getter<T>(object owner);

    /// <summary>For those who set one object's member again and again.</summary>
    public abstract Action<T> Setter<T>(object owner);

    public override string ToString() => $"{Info.DeclaringType?.Name}.{Name}";

    internal static Member Of(FieldInfo field) => new Field(field);

    internal static Member Of(PropertyInfo property) => new Property(property);

    private static NullabilityState StateOf(MemberInfo info)
    {
        var context = new NullabilityInfoContext();
        return info is FieldInfo field ? context.Create(field).ReadState : context.Create((PropertyInfo)info).ReadState;
    }

    private sealed class Field(FieldInfo field) : Member(field, field.FieldType)
    {
        public override object? Get(object owner) => field.GetValue(owner);

        public override void Set(object owner, object? value) => field.SetValue(owner, value);

        public override Func<T> Getter<T>(object owner) => () => (T)field.GetValue(owner)!;

        public override Action<T> Setter<T>(object owner) => value => field.SetValue(owner, value);
    }

    private sealed class Property(PropertyInfo property) : Member(property, property.PropertyType)
    {
        private readonly MethodInvoker get = MethodInvoker.Create(property.GetMethod!);
        private readonly MethodInvoker set = MethodInvoker.Create(property.SetMethod!);

        public override object? Get(object owner) => get.Invoke(owner);

        public override void Set(object owner, object? value) => set.Invoke(owner, value);

        public override Func<T> Getter<T>(object owner) => property.GetMethod!.CreateDelegate<Func<T>>(owner);

        public override Action<T> Setter<T>(object owner) => property.SetMethod!.CreateDelegate<Action<T>>(owner);
    }
}

/// <summary>The settable members of a type, those of its base classes included.</summary>
public sealed class Members
{
    private static readonly ConcurrentDictionary<Type, Members> Known = new();

    private readonly Dictionary<string, Member> exact = [];
    private readonly Dictionary<string, Member> loose = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, Member> plain = new(StringComparer.OrdinalIgnoreCase);

    private Members(Type type)
    {
        const BindingFlags open = BindingFlags.Instance | BindingFlags.Public;
        // Reflection names the derived class first, so of members that hide each other the right one stays.
        All = type.GetFields(open).Where(field => !field.IsInitOnly).Select(Member.Of)
            .Concat(type.GetProperties(open).Where(IsOpen).Select(Member.Of))
            .DistinctBy(member => member.Name).ToArray();
        References = All.Where(member => PartTypes.IsReference(member.Type)).ToArray();
        Events = type.GetEvents();
        foreach (var member in All)
        {
            exact.TryAdd(member.Name, member);
            loose.TryAdd(member.Name, member);
            plain.TryAdd(member.PlainName, member);
        }
    }

    public IReadOnlyList<Member> All { get; }

    /// <summary>Those that lead to parts of the tree or to templates, alone or in lists.</summary>
    internal IReadOnlyList<Member> References { get; }

    internal IReadOnlyList<EventInfo> Events { get; }

    public static Members Of(Type type) => Known.GetOrAdd(type, static type => new(type));

    /// <summary>The member of that name; if there is none, the one that differs in upper and lower case alone, or by "m_" before it.</summary>
    public Member? Find(string name) => exact.GetValueOrDefault(name) ?? loose.GetValueOrDefault(name) ?? plain.GetValueOrDefault(name);

    private static bool IsOpen(PropertyInfo property) =>
        property.GetMethod is { IsPublic: true } && property.SetMethod is { IsPublic: true } && property.GetIndexParameters().Length == 0;
}
