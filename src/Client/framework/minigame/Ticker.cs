/*
 * Drives callbacks and routines from the engine's update and late passes. Delayed callbacks are
 * filed under the number of the frame in which they fall due, and each pass takes out its entry
 * for the current step; waits are polled in the update pass until their predicate turns false.
 * Routines are handed to the inherited Run, and the list here only ties them to a name or
 * enumerator by which they can be stopped.
 */
using System.Collections;
using Engine;

namespace Velmora.Bits.Minigame;

/// <summary>The component that runs what is handed to <see cref="FrameLoop"/>. A callback that fails is logged, and the others still run.</summary>
public class Ticker : SingletonBehaviour<Ticker>, ITicker
{
    private sealed class WaitWhile(Func<bool> predicate, Action callback)
    {
        public Func<bool> Predicate => predicate;
        public Action Callback => callback;
        public bool IsOver { get; set; }
    }

    // By the number of the frame, so that a frame looks up one entry.
    private readonly Dictionary<long, Action> enterFrameInstructions = [];
    private readonly Dictionary<long, Action> endOfFrameInstructions = [];
    private readonly List<WaitWhile> waitWhileInstructions = [];

    // The key is what the routine can be stopped by: its enumerator or the name of its method.
    private readonly List<(object Key, Routine Routine)> routines = [];

    public Action? onUpdate { get; set; }

    public Action? onLateUpdate { get; set; }

    public void AddEnterFrameCallback(int frames, Action callback) => Schedule(enterFrameInstructions, frames, callback);

    public void AddEndOfFrameCallback(int frames, Action callback) => Schedule(endOfFrameInstructions, frames, callback);

    public void AddWaitWhileCallback(Func<bool> predicate, Action callback) => waitWhileInstructions.Add(new(predicate, callback));

    public Routine? StartRoutine(string methodName) => StartMethod(methodName, []);

    public Routine? StartRoutine(IEnumerator routine) => Start(routine, routine);

    public Routine? StartRoutine(string methodName, object? value) => StartMethod(methodName, [value]);

    public void StopRoutine(string methodName) => StopAll(methodName);

    public void StopRoutine(IEnumerator routine) => StopAll(routine);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    /// <summary>
    /// The order matters to callbacks that register more work: a wait added by an onUpdate handler
    /// or a due callback is tested in this same frame, one added in the late pass only in the next.
    /// </summary>
    protected override void OnUpdate()
    {
        Host.Raise(onUpdate);
        RunDue(enterFrameInstructions);
        RunWaits();
        routines.RemoveAll(static started => !started.Routine.IsRunning);
    }

    protected override void OnLateUpdate()
    {
        Host.Raise(onLateUpdate);
        RunDue(endOfFrameInstructions);
    }

    private void Schedule(Dictionary<long, Action> instructions, int frames, Action callback)
    {
        // At step 100, both 0 and 1 frames give 101, and 3 gives 103. The current step is never
        // chosen, because its entry may already have been taken out and a new one would stay
        // behind unrun.
        var frame = Host.Time.Step + Math.Max(1, frames);
        // Callbacks for the same frame are joined into one delegate, in the order in which they
        // were added.
        instructions[frame] = instructions.GetValueOrDefault(frame) + callback;
    }

    private void RunDue(Dictionary<long, Action> instructions)
    {
        if (instructions.Remove(Host.Time.Step, out var due))
            Host.Raise(due);
    }

    private void RunWaits()
    {
        // A wait that a callback adds is tested in the same pass.
        for (var i = 0; i < waitWhileInstructions.Count; i++)
        {
            var wait = waitWhileInstructions[i];
            try
            {
                wait.IsOver = !wait.Predicate();
                if (wait.IsOver)
                    wait.Callback();
            }
            catch (Exception e)
            {
                // A predicate that fails would fail again in every frame.
                wait.IsOver = true;
                Host.Log.Error($"{this}: a wait failed: {e.Message}", e);
            }
        }
        // Removal waits for the end of the loop, so that the indexes hold while callbacks append.
        waitWhileInstructions.RemoveAll(static wait => wait.IsOver);
    }

    private Routine? StartMethod(string name, object?[] arguments)
    {
        // Looks among the public methods of the runtime type, so a subclass's routines are found
        // too. Parameters are matched by number, not by type, and a null value still counts as one
        // argument.
        var method = Array.Find(GetType().GetMethods(),
            method => method.Name == name && method.ReturnType == typeof(IEnumerator) && method.GetParameters().Length == arguments.Length);
        if (method != null)
            return Start(name, (IEnumerator)method.Invoke(this, arguments)!);
        Host.Log.Error($"{this} has no public routine '{name}' with {arguments.Length} arguments.");
        return null;
    }

    private Routine Start(object key, IEnumerator body)
    {
        var routine = Run(body);
        routines.Add((key, routine));
        return routine;
    }

    /// <summary>
    /// Names are compared by their text. A routine started by name has only that name as its key,
    /// so its enumerator doesn't stop it. Stopped entries stay listed until an update pass sweeps
    /// them out.
    /// </summary>
    private void StopAll(object key) => routines.FindAll(started => started.Key.Equals(key)).ForEach(started => started.Routine.Stop());
}
