using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// For testers: logs each frame that takes longer than a limit, with the pieces of work that its time went into. A piece's time leaves out the
/// pieces within it. Where the system has such a clock, pieces are measured by the processor time of their own thread, which doesn't depend on
/// what else runs on the machine.
/// </summary>
public sealed partial class FrameLog(Log log, double limit)
{
    private const int MostPieces = 8;
    private const double LeastPiece = .5;
    private const int ThreadTime = 3;

    private readonly Dictionary<string, (double Time, int Count)> pieces = [];
    private readonly Stack<(string Name, double Begin, double Inside)> open = new();
    private readonly List<(double Whole, double Own)> frames = [];
    private double begin;
    private Costs before;

    private readonly record struct Costs(double Own, long Methods, TimeSpan Compiling, TimeSpan Collecting, long Bytes)
    {
        public static Costs Read() => new(OwnTime(), JitInfo.GetCompiledMethodCount(currentThread: true), JitInfo.GetCompilationTime(currentThread: true),
            GC.GetTotalPauseDuration(), GC.GetAllocatedBytesForCurrentThread());
    }

    /// <summary>Sums up all frames so far.</summary>
    public override string ToString()
    {
        if (frames.Count == 0)
            return "No frame was measured.";
        var own = frames.Select(frame => frame.Own).Order().ToList();
        var (longest, median) = (frames.Max(frame => frame.Whole), own[own.Count / 2]);
        return Format($"{frames.Count} frames: {frames.Count(frame => frame.Whole > limit)} took longer than {limit} ms, ")
            + Format($"and {own.Count(time => time > limit)} did on their own thread. ")
            + Format($"The longest took {longest:0.0} ms; on their own thread they took {median:0.0} ms in the median and {own[^1]:0.0} ms at most.");
    }

    internal void BeginFrame()
    {
        pieces.Clear();
        begin = WallTime();
        before = Costs.Read();
    }

    /// <summary>What runs from now on counts as this part of the step.</summary>
    internal void BeginPart(string name)
    {
        if (open.Count > 0)
            End();
        Begin(name);
    }

    internal void EndFrame(long step)
    {
        while (open.Count > 0)
            End();
        var after = Costs.Read();
        var (whole, own) = (WallTime() - begin, after.Own - before.Own);
        frames.Add((whole, own));
        if (whole <= limit)
            return;
        var parts = pieces.Where(piece => piece.Value.Time >= LeastPiece).OrderByDescending(piece => piece.Value.Time).Take(MostPieces)
            .Select(piece => Format($"{piece.Key} {piece.Value.Time:0.0}{(piece.Value.Count > 1 ? $" ({piece.Value.Count})" : "")}"));
        log.Warning(Format($"Frame {step} took {whole:0.0} ms, {own:0.0} on its own thread: {string.Join(", ", parts)}. ")
            + Format($"{after.Methods - before.Methods} methods compiled in {(after.Compiling - before.Compiling).TotalMilliseconds:0.0} ms, ")
            + Format($"{(after.Bytes - before.Bytes) / 1e6:0.0} MB allocated, {(after.Collecting - before.Collecting).TotalMilliseconds:0.0} ms of garbage collection."));
    }

    /// <summary>What runs until the answer is disposed counts as this piece.</summary>
    internal Piece Begin(string name)
    {
        open.Push((name, OwnTime(), 0));
        return new(this);
    }

    internal Piece Begin(object? owner, string what) => Begin($"{owner?.GetType().Name}: {what}");

    private void End()
    {
        var (name, begun, inside) = open.Pop();
        var time = OwnTime() - begun;
        var known = pieces.GetValueOrDefault(name);
        pieces[name] = (known.Time + time - inside, known.Count + 1);
        if (open.TryPop(out var outer))
            open.Push(outer with { Inside = outer.Inside + time });
    }

    internal readonly struct Piece(FrameLog log) : IDisposable
    {
        public void Dispose() => log.End();
    }

    private static string Format(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    private static double WallTime() => Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;

    /// <summary>In milliseconds.</summary>
    private static double OwnTime() => OperatingSystem.IsLinux() && ReadClock(ThreadTime, out var time) == 0
        ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
        : WallTime();

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out TimeOfClock time);

    private readonly record struct TimeOfClock(nint Seconds, nint Nanoseconds);
}
