namespace Engine;

/// <summary>
/// A clip that the <see cref="SoundMixer"/> plays. Its time passes in steps, whether the machine has sound or not, so it
/// ends at the same moment everywhere.
/// </summary>
public sealed class PlayingSound
{
    private readonly Host host;
    private readonly long since;
    private readonly double fadeIn;
    private double fadeOut;
    private float volume, speed;
    private double fade, fadePerSecond;

    internal PlayingSound(SoundClip clip, SoundGroup group, bool loop, Host host, double fadeIn, double fadeOut)
    {
        (Clip, Group, Loop, this.host, since) = (clip, group, loop, host, host.Time.Step);
        this.fadeIn = fadeIn;
        this.fadeOut = fadeOut;
        BeginFrom(0);
    }

    public SoundClip Clip { get; }
    public SoundGroup Group { get; }
    public bool Loop { get; }

    /// <summary>0 to 1, before that of its group.</summary>
    public float Volume
    {
        get => volume;
        set
        {
            // What was silent comes in as softly as at its beginning.
            if (volume == 0 && value > 0 && !Paused && fadePerSecond >= 0)
                BeginFrom(0);
            volume = Math.Clamp(value, 0, 1);
        }
    }

    /// <summary>Above 1 it is faster and higher.</summary>
    public float Speed { get => speed; set => speed = Math.Clamp(value, .05f, 20); }

    /// <summary>True between <see cref="Pause"/> and <see cref="Resume"/>, also while it still fades away.</summary>
    public bool Paused { get; private set; }

    /// <summary>True until it ends, also while it is paused or silent.</summary>
    public bool IsPlaying { get; private set; } = true;

    /// <summary>True when it came to its end, false while it plays and when it was stopped.</summary>
    public bool HasFinished { get; private set; }

    /// <summary>Seconds from the start of the clip.</summary>
    public double Position { get; private set; }

    /// <summary>Comes once, when the sound has finished or was stopped.</summary>
    public event Action<PlayingSound>? Ended;

    internal float Gain => (float)(volume * fade);

    /// <summary>Seconds in which it goes when it is stopped.</summary>
    internal double FadeOut => fadeOut;

    /// <summary>
    /// True while it stands still, as loops do in a minimised program. What is played once goes on there: a sound may call the player back, and the rest of
    /// a tune would be heard together with what has followed it meanwhile.
    /// </summary>
    internal bool IsHalted => (Paused && fadePerSecond == 0) || (host.IsInBackground && Loop);

    /// <summary>Stops it when it has faded away.</summary>
    /// <param name="leastFade">Seconds for a sound whose own fade is shorter.</param>
    public void Stop(double leastFade = 0)
    {
        fadeOut = Math.Max(fadeOut, leastFade);
        if (fadeOut <= 0 || IsHalted)
        {
            End(false);
            return;
        }
        fadePerSecond = -1 / fadeOut;
        Paused = false;
    }

    /// <summary>Halts it when it has faded away; <see cref="Resume"/> goes on from there.</summary>
    public void Pause()
    {
        fadePerSecond = fadeOut > 0 && !IsHalted ? -1 / fadeOut : 0;
        Paused = true;
    }

    public void Resume()
    {
        if (!Paused)
            return;
        Paused = false;
        BeginFrom(fade);
    }

    /// <summary>Music can be decoded late. Then its beginning is still heard, for nobody waits for its end.</summary>
    internal void BeginLate()
    {
        if (!Loop || fadeIn <= 0)
            return;
        Position = 0;
        BeginFrom(0);
    }

    /// <summary>Moves on; the answer is how many seconds ago the sound ended within this step, if it did.</summary>
    internal double? Advance()
    {
        // Sums of steps fall short of round numbers by a rounding error; that must not cost a whole step.
        const double slack = 1e-9;

        // What began in this step has no time behind it yet.
        if (IsHalted || since == host.Time.Step)
            return null;
        var elapsed = host.Time.RealStep;
        fade += fadePerSecond * elapsed;
        double? fadedAgo = fadePerSecond < 0 && fade <= slack ? fade / fadePerSecond : null;
        fade = Math.Clamp(fade, 0, 1);
        if (Paused && fadedAgo != null)
        {
            fadePerSecond = 0;
            return null;
        }

        Position += elapsed * speed;
        if (Loop && Clip.Length > 0)
        {
            Position %= Clip.Length;
            return fadedAgo;
        }
        if (Position < Clip.Length - slack)
            return fadedAgo;
        var finishedAgo = (Position - Clip.Length) / speed;
        Position = Clip.Length;
        return fadedAgo > finishedAgo ? fadedAgo : finishedAgo;
    }

    internal void End(bool finished)
    {
        if (!IsPlaying)
            return;
        IsPlaying = false;
        HasFinished = finished;
        host.Raise(Ended, this);
    }

    private void BeginFrom(double level)
    {
        fade = fadeIn > 0 ? level : 1;
        fadePerSecond = fadeIn > 0 ? 1 / fadeIn : 0;
    }
}
