using System.Diagnostics.CodeAnalysis;
using Engine;

namespace ScriptableEvents;

/// <summary>Something that templates tell each other by its name, without code between them. Whoever raises it can set what it carries.</summary>
public sealed class GameEvent : IParsable<GameEvent>
{
    private static readonly PerHost<Dictionary<string, GameEvent>> known = new(() => []);

    private readonly List<EventListener> eventListeners = [];

    public string sentString = "";
    public int sentInt;
    public float sentFloat;
    public bool sentBool;

    /// <summary>The one event of that name.</summary>
    public static GameEvent Named(string name) => known.Value.TryGetValue(name, out var found) ? found : known.Value[name] = new();

    /// <summary>Tells the listeners, the latest first.</summary>
    public void Raise()
    {
        foreach (var listener in eventListeners.ToArray().Reverse())
            listener.OnEventRaised(this);
    }

    public void Register(EventListener listener)
    {
        if (!eventListeners.Contains(listener))
            eventListeners.Add(listener);
    }

    public void DeRegister(EventListener listener) => eventListeners.Remove(listener);

    static GameEvent IParsable<GameEvent>.Parse(string s, IFormatProvider? provider) => Named(s);

    static bool IParsable<GameEvent>.TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, [MaybeNullWhen(false)] out GameEvent result)
    {
        result = s == null ? null : Named(s);
        return result != null;
    }
}
