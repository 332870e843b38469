namespace Engine;

/// <summary>A sound of the <see cref="SoundStore"/>. Its length is known at once, its samples are decoded when they are needed.</summary>
public sealed class SoundClip
{
    private readonly Func<SoundClip, Task<short[]>> samples;

    internal SoundClip(string name, SoundFormat format, Func<SoundClip, Task<short[]>> samples)
    {
        (Name, Format, this.samples) = (name, format, samples);
    }

    public string Name { get; }

    /// <summary>Seconds at normal speed.</summary>
    public double Length => Format.Length;

    internal SoundFormat Format { get; }

    internal Task<short[]> Samples() => samples(this);

    /// <summary>Stands in for what is missing: it ends as soon as it plays.</summary>
    internal static SoundClip Silence(string name) => new(name, default, static _ => Task.FromResult<short[]>([]));

    public override string ToString() => Name;
}
