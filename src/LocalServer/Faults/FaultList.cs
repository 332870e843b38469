using System.IO.Enumeration;

namespace LocalServer;

/// <summary>The faults that are switched on. Any thread may use it. A request or message suffers at most one delay and one other fault.</summary>
public sealed class FaultList
{
    private const double LongestDelay = 86_400;

    private readonly List<Fault> faults = [];

    public IReadOnlyList<Fault> All
    {
        get
        {
            lock (faults)
                return [.. faults];
        }
    }

    /// <summary>Hears of each request and message before any fault can strike it, with its <see cref="Target"/>. It runs on any thread.</summary>
    internal Action<string>? Passing { get; set; }

    public void Add(Fault fault)
    {
        Check(fault);
        lock (faults)
            faults.Add(fault);
    }

    public void Clear()
    {
        lock (faults)
            faults.Clear();
    }

    /// <exception cref="ArgumentException">The fault could never strike.</exception>
    internal static void Check(Fault fault)
    {
        if (!Target.IsWellFormed(fault.Target))
            throw new ArgumentException($"'{fault.Target}' is no target. Write connect, or begin with command:, content:, web:, in: or out:.");
        if (fault.Times < 1)
            throw new ArgumentException($"A fault can't strike {fault.Times} times. Leave 'times' out for always.");
        if (fault.Kind == FaultKind.Delay && fault.Seconds is not (> 0 and <= LongestDelay))
            throw new ArgumentException($"A delay can't last {fault.Seconds} seconds. Give 'seconds' above 0 and up to {LongestDelay}.");
        if (fault.Kind == FaultKind.Repeat && !Target.IsMessage(fault.Target))
            throw new ArgumentException($"'{fault.Target}' can't be repeated. Only a message on the game port can: begin with in: or out:.");
        if (fault.Kind == FaultKind.Error && fault.Number < 1)
            throw new ArgumentException($"The error for '{fault.Target}' needs a 'number' above 0.");
        if (fault.Kind == FaultKind.Error && Target.IsAddress(fault.Target) && fault.Number is not (>= 400 and <= 599))
            throw new ArgumentException($"The error for '{fault.Target}' can't be {fault.Number}: give a status from 400 to 599, or aim at a command.");
    }

    /// <summary>Returns the oldest fault of one of these kinds that matches one of the targets, and counts it as having struck.</summary>
    internal Fault? Take(ReadOnlySpan<string> targets, params ReadOnlySpan<FaultKind> kinds)
    {
        // Everything that passes is asked for a delay, and first of all for that.
        if (kinds.Contains(FaultKind.Delay))
            Passing?.Invoke(targets[^1]);
        lock (faults)
        {
            for (var i = 0; i < faults.Count; i++)
            {
                var fault = faults[i];
                if (!kinds.Contains(fault.Kind) || !Matches(fault, targets))
                    continue;
                if (fault.Times == 1)
                    faults.RemoveAt(i);
                else
                    faults[i] = fault with { Times = fault.Times - 1 };
                return fault;
            }
            return null;
        }
    }

    /// <summary>Takes a fault that ends or spoils the exchange, as all do but delays and error numbers.</summary>
    internal Fault? TakeBreakdown(params ReadOnlySpan<string> targets) => Take(targets, FaultKind.Silence, FaultKind.Cut, FaultKind.Damage, FaultKind.Missing, FaultKind.Repeat);

    private static bool Matches(Fault fault, ReadOnlySpan<string> targets)
    {
        foreach (var target in targets)
        {
            if (FileSystemName.MatchesSimpleExpression(fault.Target, target))
                return true;
        }
        return false;
    }
}
