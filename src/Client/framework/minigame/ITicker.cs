using System.Collections;
using Engine;

namespace Velmora.Bits.Minigame;

/// <summary>What stands behind <see cref="FrameLoop"/>.</summary>
public interface ITicker
{
    Action? onUpdate { get; set; }

    Action? onLateUpdate { get; set; }

    /// <summary>Calls back in the update pass that many frames ahead, in the next frame at the earliest.</summary>
    void AddEnterFrameCallback(int frames, Action callback);

    /// <summary>Calls back in the late pass that many frames ahead, in the next frame at the earliest.</summary>
    void AddEndOfFrameCallback(int frames, Action callback);

    /// <summary>Calls back once, in the first update pass in which the predicate is false.</summary>
    void AddWaitWhileCallback(Func<bool> predicate, Action callback);

    /// <summary>Starts the ticker's own routine method of that name.</summary>
    Routine? StartRoutine(string methodName);

    Routine? StartRoutine(IEnumerator routine);

    /// <inheritdoc cref="StartRoutine(string)"/>
    Routine? StartRoutine(string methodName, object? value);

    void StopRoutine(string methodName);

    void StopRoutine(IEnumerator routine);

    void StopRoutine(Routine? routine);
}

/// <summary>Takes the calls that come while the program quits, and does nothing.</summary>
public sealed class TickerDummy : ITicker
{
    public Action? onUpdate { get; set; }

    public Action? onLateUpdate { get; set; }

    public void AddEnterFrameCallback(int frames, Action callback) { }

    public void AddEndOfFrameCallback(int frames, Action callback) { }

    public void AddWaitWhileCallback(Func<bool> predicate, Action callback) { }

    public Routine? StartRoutine(string methodName) => null;

    public Routine? StartRoutine(IEnumerator routine) => null;

    public Routine? StartRoutine(string methodName, object? value) => null;

    public void StopRoutine(string methodName) { }

    public void StopRoutine(IEnumerator routine) { }

    public void StopRoutine(Routine? routine) { }
}
