namespace Engine;

/// <summary>Plays a sound as part of the tree: a clip, or a cue that knows its own volume, loop and group. It stops with its node.</summary>
public sealed class SoundSource : Component
{
    private SoundClip? clip;
    private float volume = 1;
    private float fullVolume;

    public SoundClip? Clip
    {
        get => clip;
        set
        {
            clip = value;
            if (value != null && Node != null)
                Host.Sound.Prepare(value);
        }
    }

    public string? Cue { get; set; }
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
            if (Playing != null)
                Playing.Volume = fullVolume * value;
        }
    }

    /// <summary>What was played last.</summary>
    public PlayingSound? Playing { get; private set; }

    public bool IsPlaying => Playing is { IsPlaying: true };

    /// <summary>Plays from the start, also when it is playing already.</summary>
    public void Play()
    {
        Stop();
        if (!IsRunning)
            return;
        Playing = Cue != null ? Host.SoundCues.Play(Cue) : clip != null ? Host.Sound.Play(clip, Group, loop: Loop) : null;
        fullVolume = Playing?.Volume ?? 1;
        Volume = volume;
    }

    public void Stop() => Playing?.Stop();

    public void FadeOut(float seconds) => Playing?.Stop(seconds);

    protected internal override void OnEnabled()
    {
        if (PlayWhenEnabled)
            Play();
    }

    protected internal override void OnDisabled() => Stop();
}
