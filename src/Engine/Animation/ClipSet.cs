using System.Globalization;

namespace Engine;

/// <summary>
/// What an <see cref="Animator"/> can play, and when it goes from one clip to another by itself. The names of clips are
/// the names of its states.
/// </summary>
/// <param name="Start">Plays whenever the animator's node is shown.</param>
public sealed record ClipSet(IReadOnlyList<Clip> Clips, string? Start = null)
{
    /// <summary>The first one that fits is taken.</summary>
    public IReadOnlyList<Change> Changes { get; init; } = [];

    /// <summary>Names of clips that are not there.</summary>
    public IEnumerable<string> Faults => Changes.SelectMany(change => new[] { change.From, change.To }).Prepend(Start).OfType<string>()
        .Where(name => Find(name) == null).Select(FaultOf);

    public Clip? Find(string name) => Clips.FirstOrDefault(clip => clip.Name == name);

    internal string FaultOf(string name) => $"there is no clip '{name}'.{Nearest.Hint(name, Clips.Select(clip => clip.Name))}";
}

/// <summary>Leads from one clip to another when its conditions hold.</summary>
/// <param name="From">Any clip if null.</param>
/// <param name="When">
/// Conditions that must all hold, with blanks between them: "open" is a trigger, which is used up; "rich=true" a switch;
/// "stage>2", "stage=2", "stage!=2" a number.
/// </param>
/// <param name="AtEnd">Waits for the end of the clip, or of its present loop.</param>
/// <param name="Blend">Seconds in which the values go over to the new clip.</param>
public sealed record Change(string To, string? From = null, string When = "", bool AtEnd = false, double Blend = 0)
{
    public IReadOnlyList<Condition> Conditions { get; } =
        When.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Condition.Parse).ToArray();

    internal bool UsesTrigger => Conditions.Any(condition => condition.Kind == ParameterKind.Trigger);
}

public enum ParameterKind { Trigger, Switch, Number }

/// <summary>A parameter of an animator, and what it must be.</summary>
public sealed record Condition(string Name, ParameterKind Kind, string Relation, int Value)
{
    public static Condition Parse(string text)
    {
        var at = text.AsSpan().IndexOfAny("=<>!");
        if (at < 0)
            return new(text, ParameterKind.Trigger, "=", 1);
        var relation = text.AsSpan(at).StartsWith("!=") ? "!=" : text[at].ToString();
        var (name, value) = (text[..at], text[(at + relation.Length)..]);
        if (name != "" && relation == "=" && bool.TryParse(value, out var on))
            return new(name, ParameterKind.Switch, relation, on ? 1 : 0);
        if (name != "" && relation != "!" && int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number))
            return new(name, ParameterKind.Number, relation, number);
        throw new FormatException($"'{text}' is no condition. Write a trigger 'name', a switch 'name=true' or a number 'name>2', without blanks.");
    }

    public bool Holds(int value) => Relation switch
    {
        "=" => value == Value,
        "!=" => value != Value,
        ">" => value > Value,
        _ => value < Value,
    };
}
