using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>
/// Plays sounds by what happens in the game. A table in JSON says which: <c>"Name": {"file": …}</c>, or
/// <c>"Name(choice)": {"file": …}</c> for each sound of a cue that has several.
/// </summary>
public sealed class SoundCues(SoundStore store, SoundMixer mixer, Log log)
{
    private static readonly JsonSerializerOptions Format = new(JsonSerializerDefaults.Web)
    {
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        AllowDuplicateProperties = false,
        Converters = { new JsonStringEnumConverter() },
    };

    private readonly Dictionary<string, SoundCue> cues = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> missed = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyDictionary<string, SoundCue> All => cues;

    /// <summary>A choice that is taken wherever a cue has it: a game of another kind can sound different.</summary>
    public string? Variant { get; set; }

    /// <summary>Plays the cues of controls in place of this class, for a game that has sources and volumes of its own.</summary>
    public Action<string>? ControlPlayer { get; set; }

    /// <summary>Adds the cues of a file. What is wrong with it is logged, each mistake with its line.</summary>
    public void Read(string path)
    {
        var text = File.ReadAllText(path);
        try
        {
            foreach (var (name, cue) in JsonSerializer.Deserialize<Dictionary<string, SoundCue>>(text, Format)!)
            {
                foreach (var file in cue.Or.Prepend(cue.File).Where(file => !store.Has(file)))
                    log.Error($"{path}({LineOf(name, text)}): the cue '{name}' plays '{file}', but there is no such sound.");
                if (!cues.TryAdd(name, cue) || (cue.Also != null && !cues.TryAdd(cue.Also, cue)))
                    log.Error($"{path}({LineOf(name, text)}): the name of the cue '{name}' or its second name is taken already.");
            }
        }
        catch (JsonException e)
        {
            log.Error($"{path}({e.LineNumber + 1}): {e.Message}");
        }
    }

    /// <param name="choice">Which of the cue's sounds: a number, true or false, or a word.</param>
    /// <param name="loop">Null to leave it to the cue.</param>
    public PlayingSound Play(string name, object? choice = null, bool? loop = null)
    {
        if (Find(name, choice) is not { } cue)
            return mixer.Play(SoundClip.Silence(name));
        var which = mixer.Chance.Next(cue.Or.Count + 1);
        var clip = store.Get(which == 0 ? cue.File : cue.Or[which - 1]);
        return mixer.Play(clip, cue.Group, cue.Volume, loop ?? cue.Loop, vary: cue.Vary, fadeIn: cue.FadeIn, fadeOut: cue.FadeOut);
    }

    /// <summary>Seconds of the cue's first sound, with or without a device.</summary>
    public double LengthOf(string name) => Find(name, null) is { } cue ? store.Get(cue.File).Length : 0;

    internal void PlayForControl(string name)
    {
        if (ControlPlayer != null)
            ControlPlayer(name);
        else
            Play(name);
    }

    /// <summary>Decodes the sounds of a cue ahead, and reports now if there is none of this name.</summary>
    public void Prepare(string name, object? choice = null)
    {
        if (Find(name, choice) is not { } cue)
            return;
        foreach (var file in cue.Or.Prepend(cue.File))
            mixer.Prepare(store.Get(file));
    }

    private SoundCue? Find(string name, object? choice)
    {
        if (choice == null && Variant != null && cues.TryGetValue($"{name}({Variant})", out var cue))
            return cue;
        var full = choice == null ? name : $"{name}({choice})";
        if (cues.TryGetValue(full, out cue))
            return cue;
        if (missed.Add(full))
        {
            var near = string.Join(", ", cues.Keys.Where(key => key.StartsWith(name, StringComparison.OrdinalIgnoreCase)).Take(5));
            log.Error($"There is no cue '{full}', so nothing is heard. Add it to the table of cues{(near == "" ? "" : $", or play one of {near}")}.");
        }
        return null;
    }

    private static int LineOf(string name, string text) =>
        text.AsSpan(0, Math.Max(0, text.IndexOf($"\"{name}\"", StringComparison.Ordinal))).Count('\n') + 1;
}
