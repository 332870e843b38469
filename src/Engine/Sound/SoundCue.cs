using System.Text.Json.Serialization;

namespace Engine;

/// <summary>One line of a table of cues: what is played, and how.</summary>
public sealed record SoundCue
{
    [JsonRequired]
    public string File { get; init; } = "";

    /// <summary>More files: each time one of them all is played, by chance.</summary>
    public IReadOnlyList<string> Or { get; init; } = [];

    public float Volume { get; init; } = 1;
    public bool Loop { get; init; }
    public SoundGroup Group { get; init; }
    public float Vary { get; init; }

    /// <summary>Seconds in which it begins, and goes on after a pause.</summary>
    public float FadeIn { get; init; }

    /// <summary>Seconds in which it goes when it is stopped or paused.</summary>
    public float FadeOut { get; init; }

    /// <summary>A second name of the cue.</summary>
    public string? Also { get; init; }

    /// <summary>When it is played, for people.</summary>
    public string? When { get; init; }
}
