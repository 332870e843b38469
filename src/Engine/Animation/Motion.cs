using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Something that goes on for a while: a tween, a sequence, a clip being played. It ends once, finished or cancelled.
/// Routines can yield it, tasks can await it.
/// </summary>
public abstract class Motion : Wait
{
    private List<Action<bool>>? listeners;

    internal Motion(TreeObject owner, Host host)
    {
        Owner = owner;
        Host = host;
    }

    /// <summary>Its end cancels the motion.</summary>
    public TreeObject Owner { get; }

    public bool IsRunning { get; private set; } = true;

    /// <summary>True when it came to its end, false while it runs and when it was cancelled.</summary>
    public bool HasFinished { get; private set; }

    internal Host Host { get; }

    /// <summary>Jumps to the end, makes the calls on the way, and completes.</summary>
    public abstract void Finish();

    /// <summary>Stays where it is and ends.</summary>
    public void Cancel() => End(false);

    /// <summary>For those who wait for several at once; a cancelled motion cancels it.</summary>
    public Task Completion
    {
        get
        {
            if (!IsRunning)
                return HasFinished ? Task.CompletedTask : Task.FromCanceled(new(true));
            var source = new TaskCompletionSource();
            Listen(finished => _ = finished ? source.TrySetResult() : source.TrySetCanceled());
            return source.Task;
        }
    }

    public TaskAwaiter GetAwaiter() => Completion.GetAwaiter();

    internal override bool IsOver(Time time, double begin) => !IsRunning;

    internal void Listen(Action<bool> listener)
    {
        if (IsRunning)
            (listeners ??= []).Add(listener);
        else
            Host.Guard(() => listener(HasFinished), Owner, "what follows an animation");
    }

    internal virtual void OnEnd(bool finished) { }

    internal void End(bool finished)
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        HasFinished = finished;
        OnEnd(finished);
        if (Interlocked.Exchange(ref listeners, null) is not { } told)
            return;
        foreach (var listener in told)
            Host.Guard(() => listener(finished), Owner, "what follows an animation");
    }

    internal void Revive() => (IsRunning, HasFinished) = (true, false);
}

public static class MotionListeners
{
    /// <summary>Runs the action when the motion has finished, not when it is cancelled.</summary>
    public static T Then<T>(this T motion, Action action) where T : Motion => motion.WhenEnded(finished =>
    {
        if (finished)
            action();
    });

    /// <summary>Says once whether the motion finished (true) or was cancelled (false).</summary>
    public static T WhenEnded<T>(this T motion, Action<bool> action) where T : Motion
    {
        motion.Listen(action);
        return motion;
    }
}
