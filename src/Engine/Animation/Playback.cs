namespace Engine;

/// <summary>One playing of a clip.</summary>
public sealed class Playback : Motion
{
    private readonly Animator animator;
    private readonly ClipBinding binding;
    private readonly double blend;
    private float[]? before;
    private double blended;
    private int nextCall;

    internal Playback(Animator animator, ClipBinding binding, double from, double blend, long since) : base(animator, animator.Host)
    {
        this.animator = animator;
        this.binding = binding;
        this.blend = blend;
        Since = since;
        Time = Math.Clamp(from, 0, Clip.Length);
        while (nextCall < binding.CallCount && binding.TimeOf(nextCall) < Time)
            nextCall++;
    }

    public Clip Clip => binding.Clip;

    /// <summary>Seconds since the start of the clip, or of its present loop.</summary>
    public double Time { get; private set; }

    /// <summary>How often the clip has begun again.</summary>
    public int Loops { get; private set; }

    public bool IsBlending => IsRunning && blended < blend;

    /// <summary>Seconds in which the values go over to this clip's.</summary>
    public double Blend => blend;

    internal bool IsAtEnd => Time >= Clip.Length;

    /// <summary>The step in which it began; it moves from the next one on.</summary>
    internal long Since { get; }

    internal void Begin()
    {
        if (blend > 0)
            before = binding.Read();
        Show();
    }

    public override void Finish()
    {
        if (!IsRunning)
            return;
        blended = blend;
        Advance(Clip.Length - Time, true);
        if (IsAtEnd)
            End(true);
    }

    /// <summary>Goes on, at most to the end of the clip, and makes the calls on the way. Returns the time that is left.</summary>
    internal double Advance(double elapsed, bool isFinishing = false)
    {
        var target = Time + elapsed >= Clip.Length - Tween.Slack ? Clip.Length : Time + elapsed;
        var left = Math.Max(0, Time + elapsed - target);
        blended += elapsed - left;
        while (nextCall < binding.CallCount && binding.TimeOf(nextCall) <= target + Tween.Slack)
        {
            Time = Math.Max(Time, binding.TimeOf(nextCall));
            Show();
            binding.Call(nextCall++);
            // A call may hold the clip right there.
            if (!IsRunning || !(isFinishing || animator.IsMoving))
                return 0;
        }
        Time = target;
        Show();
        return left;
    }

    internal void Repeat()
    {
        Time = 0;
        nextCall = 0;
        Loops++;
    }

    private void Show() => binding.Show(Time, IsBlending ? before : null, blended / blend);
}
