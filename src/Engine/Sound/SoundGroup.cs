namespace Engine;

public enum SoundGroup { Effects, Music, Voices }

/// <summary>How loud a group of sounds is, on top of each sound's own volume.</summary>
public sealed class SoundLevel
{
    private float volume = 1;

    /// <summary>0 to 1.</summary>
    public float Volume { get => volume; set => volume = Math.Clamp(value, 0, 1); }

    public bool Muted { get; set; }

    internal float Gain => Muted ? 0 : volume;
}
