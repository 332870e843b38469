namespace Engine;

/// <summary>Plays the sounds of one host. Without a device everything happens as with one, only unheard.</summary>
public sealed class SoundMixer : IDisposable
{
    private readonly Host host;
    private readonly SoundFeed? feed;
    private readonly Dictionary<SoundGroup, SoundLevel> levels = Enum.GetValues<SoundGroup>().ToDictionary(group => group, _ => new SoundLevel());
    private readonly List<PlayingSound> sounds = [];
    private readonly List<(double Ago, PlayingSound Sound)> ended = [];

    public SoundMixer(Host host, ISoundDevice? device = null)
    {
        this.host = host;
        feed = device == null ? null : new SoundFeed(device, this);
    }

    /// <summary>The same in each run, for speeds decide when sounds end.</summary>
    internal Random Chance { get; } = new(1);

    public SoundLevel this[SoundGroup group] => levels[group];

    /// <summary>What plays at this moment, the oldest first.</summary>
    public PlayingSound[] Sounds => [.. sounds.Where(static sound => sound.IsPlaying)];

    /// <param name="vary">How much faster or slower it may be by chance: .02 makes quick repeats sound alive.</param>
    public PlayingSound Play(SoundClip clip, SoundGroup group = SoundGroup.Effects, float volume = 1, bool loop = false,
        float speed = 1, float vary = 0, double fadeIn = 0, double fadeOut = 0)
    {
        var sound = new PlayingSound(clip, group, loop, host, fadeIn, fadeOut)
        {
            Volume = volume,
            Speed = speed * (1 + vary * (2 * Chance.NextSingle() - 1)),
        };
        sounds.Add(sound);
        feed?.Add(sound);
        return sound;
    }

    /// <summary>Decodes a sound ahead, so that it starts without delay. Where nobody hears it, nothing happens.</summary>
    public void Prepare(SoundClip clip) => feed?.Prepare(clip);

    /// <summary>Lets time pass for what plays, and reports what ended in the order in which it did.</summary>
    internal void Step()
    {
        sounds.RemoveAll(static sound => !sound.IsPlaying);
        foreach (var sound in sounds)
        {
            if (sound.Advance() is { } ago)
                ended.Add((ago, sound));
        }
        if (ended.Count == 0)
            return;
        foreach (var (_, sound) in ended.OrderByDescending(static end => end.Ago))
            sound.End(sound.Position >= sound.Clip.Length);
        ended.Clear();
    }

    /// <summary>Tells the device what has changed. Comes late in a step, so that what began in it is heard without delay.</summary>
    internal void Send() => feed?.Send();

    public void Dispose() => feed?.Dispose();
}
