namespace Engine;

public enum Looping
{
    /// <summary>Begins each time at the start.</summary>
    Again,

    /// <summary>Goes there and back; each way counts as one.</summary>
    BackAndForth,

    /// <summary>Each time begins where the last one ended.</summary>
    Onwards,
}

/// <summary>
/// A change that is spread over a time. It begins in the call that makes it, belongs to its owner's life, and goes on
/// while the owner is switched off. Tweens made while a <see cref="Sequence"/> is built wait for their place in it.
/// </summary>
public abstract class Tween : Motion
{
    /// <summary>Sums of steps miss round numbers by a rounding error; that must not cost a whole step.</summary>
    internal const double Slack = 1e-9;

    private readonly double delay;
    private Looping looping;
    private int times = 1;
    private int pass;
    private double time;
    private bool hasBegun;
    private EndCall? ownerEnd;

    internal Tween(TreeObject owner, Host host, double delay) : base(owner, host)
    {
        this.delay = Math.Max(0, delay);
        time = -this.delay;
        Clock = host.Tweens.Clock;
    }

    /// <summary>Seconds of one pass, without the delay.</summary>
    public double Length { get; private protected set; }

    public bool IsPaused { get; private set; }

    internal Clock Clock { get; private set; }

    /// <summary>Delay and all passes.</summary>
    internal double Span => delay + Total;

    /// <summary>The step in which it began; it moves from the next one on.</summary>
    internal long Since { get; set; }

    internal bool IsListed { get; set; }

    /// <summary>Counts what moves, pauses or ends the tween, so that a move notices when a call on its way interferes.</summary>
    private protected int Moves { get; private set; }

    private double Total => times == 0 ? double.PositiveInfinity : times * Length;

    /// <summary>Repeats the tween; without a number for ever.</summary>
    public Tween Loop(Looping how = Looping.Again, int times = 0)
    {
        if (Length > 0)
            (looping, this.times) = (how, times);
        return this;
    }

    /// <summary>Follows this clock instead of the usual one.</summary>
    public Tween On(Clock clock)
    {
        Clock = clock;
        return this;
    }

    public Tween Pause()
    {
        Moves++;
        IsPaused = true;
        return this;
    }

    /// <summary>Goes on after a pause; also after the tween has finished and was rewound.</summary>
    public Tween Play()
    {
        IsPaused = false;
        if (HasFinished && Owner.IsAlive())
        {
            Revive();
            Host.Tweens.Add(this);
        }
        return this;
    }

    /// <summary>Puts everything back to the start. It goes on from there if it was running.</summary>
    public Tween Rewind()
    {
        Moves++;
        if (hasBegun)
            Reset();
        pass = 0;
        time = -delay;
        return this;
    }

    public override void Finish()
    {
        if (!IsRunning)
            return;
        Move(times == 0 ? (pass + 1) * Length : Total);
        End(true);
    }

    /// <summary>Takes it into the running ones. What takes no time happens now.</summary>
    internal void Start()
    {
        if (!Owner.IsAlive())
        {
            Cancel();
            return;
        }
        ownerEnd = Owner.AtEnd(Cancel);
        if (time < 0 || hasBegun)
            return;
        if (Move(0) && Total == 0)
            End(true);
    }

    internal void Advance(double elapsed)
    {
        if (Move(time + elapsed) && time >= Total)
            End(true);
    }

    /// <summary>For sequences: a time that counts from the beginning of the delay.</summary>
    internal void MoveWithin(double local)
    {
        if (!Owner.IsAlive())
            Cancel();
        if ((IsRunning || HasFinished) && Move(local - delay) && time >= Total)
            End(true);
    }

    /// <summary>Shows the tween at a time, going through all passes on the way. False if a call on the way interfered.</summary>
    private bool Move(double target)
    {
        target = target > Total - Slack ? Total : Math.Abs(target) < Slack ? 0 : target;
        if (target < 0 && !hasBegun)
        {
            time = target;
            return true;
        }
        if (!hasBegun)
        {
            hasBegun = true;
            time = 0;
            Begin();
        }
        target = Math.Max(0, target);
        var isForwards = target >= time;
        var move = ++Moves;
        while (true)
        {
            var (start, end) = (pass * Length, (pass + 1) * Length);
            time = isForwards ? Math.Min(target, end) : Math.Max(target, start);
            var part = time >= end ? 1 : (time - start) / Length;
            Show(looping == Looping.BackAndForth && pass % 2 == 1 ? 1 - part : part, looping == Looping.Onwards ? pass : 0);
            if (move != Moves)
                return false;
            if (time == target)
                return true;
            pass += isForwards ? 1 : -1;
            if (looping != Looping.BackAndForth)
                Turn(isForwards, looping);
        }
    }

    private protected void BeginAnew()
    {
        if (!hasBegun)
            return;
        Begin();
        Reset();
    }

    /// <summary>Reads where things stand.</summary>
    private protected abstract void Begin();

    /// <param name="part">0 at the start, 1 at the end.</param>
    /// <param name="rounds">How often it has added up before.</param>
    private protected abstract void Show(double part, int rounds);

    /// <summary>Puts everything back without a call.</summary>
    private protected virtual void Reset() => Show(0, 0);

    /// <summary>Goes from the end of one pass to the start of the next, or the other way round.</summary>
    private protected virtual void Turn(bool isForwards, Looping how) { }

    /// <summary>Forgets where things stood, to begin again from where they are.</summary>
    internal virtual void Renew()
    {
        hasBegun = false;
        pass = 0;
        time = -delay;
    }

    internal override void OnEnd(bool finished)
    {
        Moves++;
        ownerEnd?.Dispose();
    }
}
