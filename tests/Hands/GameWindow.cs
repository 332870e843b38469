using System.Diagnostics;

namespace Hands;

/// <summary>
/// The game in a window on a virtual screen of its own, used with the real pointer and keys. Everything about it lies in one folder: its
/// files, its log, and the last report about its screen. So any number of them run side by side, and each command finds its window again.
/// </summary>
internal sealed class GameWindow(string folder)
{
    /// <summary>In seconds: how long a screen may take to come on a busy machine.</summary>
    private const double Patience = 60;

    /// <summary>In seconds: after this a press is taken for lost, and made again.</summary>
    private const double RepeatAfter = 8;

    private static readonly TimeSpan pause = TimeSpan.FromSeconds(.05);

    private readonly string folder = Path.GetFullPath(folder);

    public string LogFile => Path.Combine(folder, "program.log");

    private string ScreenFile => Path.Combine(folder, "screen.txt");

    private string DisplayFile => Path.Combine(folder, "display");

    /// <summary>Holds the process id of the virtual screen.</summary>
    private string ServerFile => Path.Combine(folder, "display.pid");

    /// <summary>Opens the program, and waits until it can be used. What it stored in this folder before is there again.</summary>
    public void Start(string program, IEnumerable<string> options, string size)
    {
        Directory.CreateDirectory(folder);
        File.Delete(ScreenFile);
        File.Delete(DisplayFile);
        var screen = Launch("exec setsid Xvfb -displayfd 3 -screen 0 \"$1\"x24 3>\"$0/display\" 2>\"$0/display.log\"", size);
        File.WriteAllText(ServerFile, $"{screen}");
        WaitFor("a virtual screen", () => File.Exists(DisplayFile) && File.ReadAllText(DisplayFile).EndsWith('\n'));
        Launch("exec setsid \"$@\" >>\"$0/program.log\" 2>&1", [program, "--verbose", "--screen", ScreenFile, .. options]);
        Look();
    }

    /// <summary>What can be seen now.</summary>
    public Screen Look()
    {
        File.Delete(ScreenFile);
        WaitFor("an answer of the program", () => File.Exists(ScreenFile));
        return new(File.ReadAllText(ScreenFile));
    }

    /// <summary>Waits until this can be pressed, or is the open scene, popup or overlay.</summary>
    public void Wait(string what) => WaitFor($"'{what}'", () => Look().Shows(what));

    /// <summary>Presses what has this name or text as soon as it stands still.</summary>
    /// <param name="until">What the press leads to. It is made again as long as that doesn't come.</param>
    public void Press(string what, string? until = null)
    {
        var target = Find(what);
        Point("mousemove", "--window", "WINDOW", $"{target.X}", $"{target.Y}", "sleep", ".05", "click", "1");
        if (until == null)
            return;
        var since = Stopwatch.StartNew();
        WaitFor($"'{until}' after a press of '{what}'", () =>
        {
            var screen = Look();
            if (screen.Shows(until))
                return true;
            if (since.Elapsed.TotalSeconds > RepeatAfter && screen.Find(what) != null)
            {
                Press(what);
                since.Restart();
            }
            return false;
        });
    }

    public void Drag(string from, string to)
    {
        var (start, end) = (Find(from), Find(to));
        var way = new List<string> { "mousemove", "--window", "WINDOW", $"{start.X}", $"{start.Y}", "sleep", ".05", "mousedown", "1" };
        const int steps = 12;
        for (var step = 1; step <= steps; step++)
            way.AddRange(["sleep", ".02", "mousemove", "--window", "WINDOW", $"{start.X + ((end.X - start.X) * step / steps)}", $"{start.Y + ((end.Y - start.Y) * step / steps)}"]);
        Point([.. way, "sleep", ".1", "mouseup", "1"]);
    }

    public void Type(string text) => Point("type", "--delay", "30", text);

    public void PressKey(string key) => Point("key", key);

    public void Resize(string size)
    {
        Point(["windowsize", "WINDOW", .. size.Split('x'), "windowmove", "WINDOW", "0", "0"]);
        WaitFor($"the size {size}", () => Look().Report.Contains($"size {size}\n", StringComparison.Ordinal));
    }

    public void TakePicture(string file)
    {
        // A report is written before its step is drawn, so by the second one the first one's screen can be seen.
        Look();
        Look();
        Run("import", "-window", FindWindow(), file);
    }

    /// <summary>Ends the program and its screen.</summary>
    /// <returns>False if the program did not end by itself.</returns>
    public bool Stop()
    {
        var program = Look().Program;
        Run("kill", "-TERM", $"{program}");
        var hasEnded = IsOver(program);
        if (!hasEnded)
            Run("kill", "-KILL", $"{program}");
        Run("kill", File.ReadAllText(ServerFile));
        return hasEnded;
    }

    private static bool IsOver(int program)
    {
        for (var left = 20 / pause.TotalSeconds; left > 0; left--)
        {
            if (!Directory.Exists($"/proc/{program}"))
                return true;
            Thread.Sleep(pause);
        }
        return false;
    }

    /// <summary>Waits until it is there and stands still.</summary>
    private Target Find(string what)
    {
        Target? before = null;
        WaitFor($"'{what}'", () =>
        {
            var now = Look().Find(what);
            var stands = now != null && before != null && Math.Abs(now.X - before.X) + Math.Abs(now.Y - before.Y) < 3;
            before = now;
            return stands;
        });
        return before!;
    }

    private void WaitFor(string what, Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            if (watch.Elapsed.TotalSeconds > Patience)
                throw new TimeoutException($"Waited {Patience} s in vain for {what}. The program last showed:\n{(File.Exists(ScreenFile) ? File.ReadAllText(ScreenFile) : "nothing")}");
            Thread.Sleep(pause);
        }
    }

    private string FindWindow() => Run("xdotool", "search", "--onlyvisible", "--name", ".").Split('\n')[0];

    /// <param name="arguments">Of xdotool; "WINDOW" stands for the game's.</param>
    private void Point(params string[] arguments)
    {
        var window = FindWindow();
        Run("xdotool", [.. arguments.Select(argument => argument == "WINDOW" ? window : argument)]);
    }

    /// <summary>Starts a program that goes on when this one has ended, so nothing of it may hang on this one.</summary>
    /// <param name="script">For the shell; $0 is the folder.</param>
    private int Launch(string script, params string[] arguments)
    {
        using var process = Process.Start(InThisFolder("sh", ["-c", script + " </dev/null", folder, .. arguments]))!;
        return process.Id;
    }

    private string Run(string tool, params string[] arguments)
    {
        var start = InThisFolder(tool, arguments);
        start.RedirectStandardOutput = true;
        using var process = Process.Start(start)!;
        var output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        return process.ExitCode == 0 ? output : throw new InvalidOperationException($"{tool} {string.Join(' ', arguments)} ended with {process.ExitCode}.");
    }

    private ProcessStartInfo InThisFolder(string tool, string[] arguments)
    {
        var start = new ProcessStartInfo(tool, arguments);
        foreach (var kind in new[] { "DATA", "CACHE", "CONFIG" })
            start.Environment[$"XDG_{kind}_HOME"] = Path.Combine(folder, kind.ToLowerInvariant());
        if (File.Exists(DisplayFile))
            start.Environment["DISPLAY"] = ":" + File.ReadAllText(DisplayFile).Trim();
        return start;
    }
}
