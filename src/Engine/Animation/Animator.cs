namespace Engine;

/// <summary>
/// Plays the clips of a set, one at a time, and goes from one to another as the set says. Switched off it pauses. When its
/// node is hidden its clip is cancelled, and the set's first one begins when the node is shown.
/// </summary>
[Element]
public sealed class Animator : Component
{
    private const int MostChanges = 100;

    private readonly Dictionary<string, ClipBinding> bindings = [];
    private readonly Dictionary<string, int> parameters = [];
    private double speed = 1;

    public Animator() => AtEnd(Stop);

    public ClipSet Clips
    {
        get;
        set
        {
            if (value.Faults.FirstOrDefault() is { } fault)
                throw new ArgumentException($"An animator can't take these clips: {fault}");
            field = value;
            Stop();
            bindings.Clear();
            if (IsRunning)
                Begin();
        }
    } = new([]);

    /// <summary>0 holds the clip where it is.</summary>
    public double Speed { get => speed; set => speed = Math.Max(0, value); }

    public Clock Clock { get; set; }

    /// <summary>Pauses while the node is hidden instead of being cancelled.</summary>
    public bool KeepsPlace { get; set; }

    /// <summary>What was played last; it may have ended.</summary>
    public Playback? Current { get; private set; }

    /// <summary>The name of the clip that plays or has ended last.</summary>
    public string? State => Current?.Clip.Name;

    /// <summary>How often the clip has been played since it began: 2.5 is the middle of the third time.</summary>
    public double Progress => Current == null ? 0 : Current.Loops + (Current.Clip.Length > 0 ? Current.Time / Current.Clip.Length : 1);

    internal bool IsMoving => IsRunning && speed > 0;

    /// <summary>
    /// Plays a clip and cancels the one before. Its first picture is seen at once; its first calls, and changes that are due
    /// already, come before the frame is drawn, but not within this call.
    /// On a hidden node nothing plays: the answer is cancelled already.
    /// </summary>
    /// <param name="from">Seconds; calls before that time are left out.</param>
    /// <param name="blend">Seconds in which the values go over to the clip's.</param>
    public Playback Play(string clip, double from = 0, double blend = 0) => Play(clip, from, blend, Host.Time.Step);

    /// <summary>Jumps to the end of the clip, makes the calls on the way, and completes.</summary>
    public void Finish() => Current?.Finish();

    /// <summary>Stops the clip where it is.</summary>
    public void Cancel() => Current?.Cancel();

    /// <summary>Stays set until a change uses it or it is cleared.</summary>
    public void SetTrigger(string name) => Set(name, ParameterKind.Trigger, 1);

    public void ClearTrigger(string name) => Set(name, ParameterKind.Trigger, 0);

    public void SetSwitch(string name, bool value) => Set(name, ParameterKind.Switch, value ? 1 : 0);

    public void SetNumber(string name, int value) => Set(name, ParameterKind.Number, value);

    public bool GetSwitch(string name) => ValueOf(name) != 0;

    public bool Has(string name, ParameterKind kind) =>
        Clips.Changes.Any(change => change.Conditions.Any(condition => condition.Name == name && condition.Kind == kind));

    protected internal override void OnCreated() => Host.Animators.Add(this);

    protected internal override void OnEnabled()
    {
        if (Current == null)
            Begin();
    }

    protected internal override void OnDisabled() => StopIfHidden();

    internal void Step()
    {
        StopIfHidden();
        var elapsed = Host.Time.StepOf(Clock) * speed;
        // What began in this step moves from the next one on.
        if (IsRunning && elapsed > 0 && Current?.Since != Host.Time.Step)
            Advance(elapsed);
    }

    /// <summary>
    /// Makes the first calls and changes of a clip that began in this step. So a popup that says how it looks right after
    /// it has opened is never drawn in another state.
    /// </summary>
    internal void ShowStart()
    {
        if (IsMoving && Current?.Since == Host.Time.Step)
            Advance(0);
    }

    private void Advance(double left)
    {
        for (var changes = 0; changes <= MostChanges;)
        {
            if (NextChange(Current == null || Current.HasFinished) is { } next)
            {
                Follow(next);
                changes++;
            }
            if (Current is not { IsRunning: true } current)
                return;
            left = current.Advance(left);
            if (current != Current || !IsMoving || !current.IsAtEnd)
                return;
            if (current.Clip is { Loops: true, Length: > 0 } && NextChange(true) == null)
                current.Repeat();
            else
                current.Finish();
            // The game may have begun another one when it heard of the end.
            if (current != Current)
                return;
        }
        Host.Log.Error($"{this}: its clips change without an end at '{State}'. Look for changes that lead in a circle through clips of no length.");
        Cancel();
    }

    private void Begin()
    {
        if (Clips.Start != null)
            Play(Clips.Start);
    }

    private void Stop()
    {
        Cancel();
        Current = null;
    }

    private void StopIfHidden()
    {
        if (Current != null && !Node.IsActive && !KeepsPlace)
            Stop();
    }

    private Playback Play(string name, double from, double blend, long since)
    {
        var next = new Playback(this, Bind(name), from, blend, since);
        if (!IsCreated || !this.IsAlive() || (!Node.IsActive && !KeepsPlace))
        {
            next.Cancel();
            return next;
        }
        var before = Current;
        Current = next;
        next.Begin();
        before?.Cancel();
        return next;
    }

    private ClipBinding Bind(string name)
    {
        if (bindings.TryGetValue(name, out var known) && known.IsWhole)
            return known;
        var clip = Clips.Find(name) ?? throw new ArgumentException($"{this}: {Clips.FaultOf(name)}");
        var binding = new ClipBinding(clip, Node);
        // What was there once and is gone now was taken away by the game.
        if (known == null)
        {
            foreach (var problem in binding.Problems)
                Host.Log.Error($"{this}, clip '{name}': {problem}");
        }
        return bindings[name] = binding;
    }

    private Change? NextChange(bool isAtEnd)
    {
        for (var i = 0; i < Clips.Changes.Count; i++)
        {
            if ((isAtEnd || !Clips.Changes[i].AtEnd) && IsDue(Clips.Changes[i]))
                return Clips.Changes[i];
        }
        return null;
    }

    private bool IsDue(Change change)
    {
        if (change.From != null ? change.From != State : change.To == State && !change.UsesTrigger)
            return false;
        for (var i = 0; i < change.Conditions.Count; i++)
        {
            if (!change.Conditions[i].Holds(ValueOf(change.Conditions[i].Name)))
                return false;
        }
        return true;
    }

    private void Follow(Change change)
    {
        foreach (var condition in change.Conditions)
        {
            if (condition.Kind == ParameterKind.Trigger)
                parameters[condition.Name] = 0;
        }
        Play(change.To, 0, change.Blend, 0);
    }

    private int ValueOf(string name) => parameters.GetValueOrDefault(name);

    private void Set(string name, ParameterKind kind, int value)
    {
        if (!Has(name, kind))
            Host.Log.Warning($"{this}: no change asks for a {kind.ToString().ToLowerInvariant()} '{name}'.");
        parameters[name] = value;
    }
}
