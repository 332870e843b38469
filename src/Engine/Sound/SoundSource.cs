namespace Engine;

/// <summary>Plays a sound as part of the tree: a clip, or a cue that knows its own volume, loop and group. It stops with its node.</summary>
[Element]
public sealed class SoundSource : Component
{
    private string? clip, cue;
    private float volume = 1;
    private float fullVolume;
    private bool muted;

    /// <summary>Name of a sound in <see cref="Host.SoundStore"/>.</summary>
    [Names(ContentKind.Sound)]
    public string? Clip { get => clip; set { clip = value; Prepare(); } }

    /// <summary>Name of a cue in <see cref="Host.SoundCues"/>; it goes before <see cref="Clip"/>.</summary>
    [Names(ContentKind.Cue)]
    public string? Cue { get => cue; set { cue = value; Prepare(); } }

    public bool Loop { get; set; }
    public SoundGroup Group { get; set; }
    public bool PlayWhenEnabled { get; set; }

    /// <summary>0 to 1; what plays follows at once.</summary>
    public float Volume
    {
        get => volume;
        set
        {
            volume = value;
            ApplyVolume();
        }
    }

    /// <summary>A muted source keeps its volume and goes on playing, unheard.</summary>
    public bool Muted
    {
        get => muted;
        set
        {
            muted = value;
            ApplyVolume();
        }
    }

    /// <summary>What was played last; null once it was stopped, though it may still fade away.</summary>
    public PlayingSound? Playing { get; private set; }

    public bool IsPlaying => Playing is { IsPlaying: true, Paused: false };

    /// <summary>Plays from the start, also when it is playing already.</summary>
    public void Play() => Begin(null);

    /// <summary>Plays looped or once, whatever the cue or <see cref="Loop"/> says.</summary>
    public void Play(bool loop) => Begin(loop);

    /// <param name="leastFade">Seconds for a sound whose own fade is shorter.</param>
    public void Stop(double leastFade = 0)
    {
        Playing?.Stop(leastFade);
        Playing = null;
    }

    /// <summary>Halts the sound where it is.</summary>
    public void Pause() => Playing?.Pause();

    /// <summary>Goes on after a pause; else nothing happens.</summary>
    public void Resume() => Playing?.Resume();

    protected internal override void OnCreated() => Prepare();

    protected internal override void OnEnabled()
    {
        if (PlayWhenEnabled)
            Play();
    }

    protected internal override void OnDisabled() => Stop();

    private void Begin(bool? loop)
    {
        Stop();
        if (!IsRunning)
            return;
        if (cue != null)
            Playing = Host.SoundCues.Play(cue, loop: loop);
        else
            Playing = clip == null ? null : Host.Sound.Play(Host.SoundStore.Get(clip), Group, loop: loop ?? Loop);
        fullVolume = Playing?.Volume ?? 1;
        ApplyVolume();
    }

    private void ApplyVolume() => Playing?.Volume = muted ? 0 : fullVolume * volume;

    private void Prepare()
    {
        if (!IsCreated)
            return;
        if (cue != null)
            Host.SoundCues.Prepare(cue);
        else if (clip != null)
            Host.Sound.Prepare(Host.SoundStore.Get(clip));
    }
}
