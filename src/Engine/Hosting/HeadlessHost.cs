using SkiaSharp;

namespace Engine;

/// <summary>A host without a window: its clocks move only as told, and it draws into pictures.</summary>
public class HeadlessHost : Host
{
    private readonly List<LogLine> errors = [];
    private DateTimeOffset now = new(2026, 1, 1, 12, 0, 0, TimeSpan.Zero);

    public HeadlessHost(int width = 1920, int height = 1080)
    {
        Log.Written += line =>
        {
            if (line.Level != LogLevel.Error)
                return;
            lock (errors)
                errors.Add(line);
        };
        Random = new(1);
        SetSize(width, height);
        Time.Now = now;
    }

    /// <summary>The wall clock; it moves on with each step.</summary>
    public DateTimeOffset Now { get => now; set => Time.Now = now = value; }

    public void SetSize(int width, int height) => Resize(width, height);

    /// <summary>As if the window was minimised or restored.</summary>
    public void SetMinimised(bool value) => SetBackground(value);

    /// <summary>Steps through a time in frames of a 60th of a second.</summary>
    public void Run(double seconds)
    {
        const double frame = 1.0 / 60;
        for (var left = seconds; left > 1e-9; left -= frame)
            Step(Math.Min(left, frame));
    }

    /// <summary>Runs code as if a step called it: what it awaits goes on in later steps.</summary>
    public void Do(Action action)
    {
        using (Enter())
            action();
    }

    /// <inheritdoc cref="Do(Action)"/>
    public T Do<T>(Func<T> read)
    {
        using (Enter())
            return read();
    }

    /// <summary>Steps until the condition holds; time-outs are in real seconds, for work that other threads do: long enough for a machine with much else to do.</summary>
    public void RunUntil(Func<bool> condition, string what, double timeout = 60)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        while (!condition())
        {
            if (watch.Elapsed.TotalSeconds > timeout)
                throw new TimeoutException($"Waited {timeout} s in vain for {what}.");
            Step(1.0 / 60);
            // Others need the processor for what is waited for.
            Thread.Sleep(1);
        }
    }

    /// <summary>Steps until the request has ended.</summary>
    public T Wait<T>(Request<T> request) where T : class
    {
        RunUntil(() => request.IsDone, "the end of a request");
        return request.Answer!;
    }

    /// <summary>The errors logged since the last call. Whoever expects errors takes them; the others surface in <see cref="Dispose"/>.</summary>
    public IReadOnlyList<LogLine> TakeErrors()
    {
        lock (errors)
        {
            var taken = errors.ToArray();
            errors.Clear();
            return taken;
        }
    }

    /// <summary>The frame as it looks now, with all pictures in it.</summary>
    public SKImage Picture()
    {
        var frame = ReadFrame();
        while (Pictures.FinishLoading())
        {
            frame.Dispose();
            frame = ReadFrame();
        }
        return frame;
    }

    protected override DateTimeOffset ReadWallClock(double elapsed) => now = now.AddSeconds(elapsed);

    protected override void Present() { }

    public override void Dispose()
    {
        base.Dispose();
        GC.SuppressFinalize(this);
        if (TakeErrors() is { Count: > 0 } left)
        {
            var exceptions = left.Select(line => line.Exception ?? new InvalidOperationException(line.Text));
            throw new AggregateException($"{left.Count} unexpected errors in the log. {left[0]}", exceptions);
        }
    }
}
