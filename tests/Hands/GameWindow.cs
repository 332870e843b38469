using System.Diagnostics;
using System.Globalization;

namespace Hands;

/// <summary>
/// The game in a window on a virtual screen of its own, used with the real pointer and keys. Everything about it lies in one folder: its
/// files, its log, and the last report about its screen. So any number of them run side by side, and each command finds its window again.
/// </summary>
internal sealed class GameWindow(string folder)
{
    /// <summary>In seconds: a program that has ended may still have started another one, as when the player goes over to another brand.</summary>
    private const double SuccessorAfter = 10;

    /// <summary>In seconds: after this a press is taken for lost, and made again.</summary>
    private const double RepeatAfter = 8;

    /// <summary>In seconds: after this another way is tried.</summary>
    private const double OtherAfter = 2;

    /// <summary>In seconds: what was told to end and still runs after this hangs.</summary>
    private const double HangsAfter = 10;

    /// <summary>As the last of some ways: the key that leaves any popup.</summary>
    private const string Escape = "Escape";

    private const string MarkName = "HANDS_FOLDER";

    /// <summary>
    /// Runs a Windows program, for the shell. The first command makes Wine's own files; without those two libraries it doesn't offer to download them.
    /// The program's .NET can't write its code there in the way that it prefers, and the fewer its garbage collections are, the better: Wine may fail to
    /// hold a thread for one, which ends the program. Wine's sound library would complain that there is no device.
    /// </summary>
    private const string Wine = "WINEDLLOVERRIDES=mscoree,mshtml= wine wineboot; "
        + "DOTNET_EnableWriteXorExecute=0 DOTNET_GCgen0size=10000000 WINEDLLOVERRIDES=winealsa.drv= wine";

    /// <summary>In seconds: a round's end, the next deal and the opponent's first turn can follow each other without a move of the player's.</summary>
    private const double LongestPauseInPlay = 60;

    private static readonly string[] waysToLobby =
    [
        "QuitQuestionPopup/Row/No", "QuestionWithGoodsPopup/Row/No", "QuitOrStay/Quit", "MenuPanel/Plate/Column/Leave", "Click to continue", "No Thanks",
        "Collect", "ClickToOpen", "ClickToContinue", "CloseButton", "closeBtn", "PurchasePopup/OK", "HintCard/OK", "SkipButton", "Skip",
        "LevelUpSubPopup/Continue", "RewardPopupBase/Claim", "Slots3Game/BackButton", "Menu/Blocker", "Apps/Blocker", "LobbyButton", "Header/Menu/MenuButton", Escape,
    ];

    private static readonly TimeSpan pause = TimeSpan.FromSeconds(.05);

    private readonly string folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));

    /// <summary>In seconds: how long something may take to come on a busy machine.</summary>
    public double Patience { get; init; } = 30;

    private string LogFile => Path.Combine(folder, "program.log");

    /// <summary>Gets the program's exit code at its end.</summary>
    private string ExitFile => Path.Combine(folder, "exit");

    private string ScreenFile => Path.Combine(folder, "screen.txt");

    private string DisplayFile => Path.Combine(folder, "display");

    /// <summary>A variable that every process gets that is started here, and so do those that it starts.</summary>
    private string Mark => $"{MarkName}={folder}";

    /// <summary>
    /// Opens the program, and waits until it can be used. What it stored in this folder before is there again. A start that fails leaves nothing open.
    /// </summary>
    /// <param name="program">One for Windows, whose name ends in ".exe", is run by Wine.</param>
    public void Start(string program, IEnumerable<string> options, string size)
    {
        Directory.CreateDirectory(folder);
        if (FindProcesses().Any())
            throw new InvalidOperationException($"The program in {folder} is open already. Stop it first.");
        File.Delete(ScreenFile);
        File.Delete(DisplayFile);
        File.Delete(ExitFile);
        File.Delete(LogFile);
        try
        {
            Launch("exec setsid Xvfb -displayfd 3 -screen 0 \"$1\"x24 3>\"$0/display\" 2>\"$0/display.log\"", size);
            WaitFor("a virtual screen", () => File.Exists(DisplayFile) && File.ReadAllText(DisplayFile).EndsWith('\n'));
            var runner = program.EndsWith(".exe", StringComparison.OrdinalIgnoreCase) ? Wine : "";
            Launch($"exec setsid sh -c '{runner} \"$@\" >\"$0/program.log\" 2>&1; echo $? >\"$0/exit\"' \"$0\" \"$@\"", [program, "--verbose", "--screen", ScreenFile, .. options]);
            Look();
        }
        catch
        {
            CloseScreen();
            throw;
        }
    }

    /// <summary>What can be seen now.</summary>
    public Screen Look()
    {
        File.Delete(ScreenFile);
        var since = Stopwatch.StartNew();
        WaitFor("an answer of the program", () => File.Exists(ScreenFile) || (File.Exists(ExitFile) && since.Elapsed.TotalSeconds > SuccessorAfter
            ? throw new InvalidOperationException($"The program has ended with exit code {File.ReadAllText(ExitFile).Trim()}.")
            : false));
        return new(File.ReadAllText(ScreenFile));
    }

    /// <summary>Waits until this can be pressed, or is the open scene, popup or overlay.</summary>
    public void Wait(string what) => WaitFor($"'{what}'", () => Look().Shows(what));

    /// <summary>Presses what has this name or text as soon as it stands still.</summary>
    public void Press(string what) => Click(Find(what));

    /// <summary>
    /// Presses whichever of these ways can be pressed, the first ones rather than the later ones, until the goal can be pressed, or is the open
    /// scene, popup or overlay. A press that leads to nothing is made again. With <see cref="Escape"/> it also leaves a popup that offers none of the
    /// ways, and makes the move that a lesson asks for.
    /// </summary>
    public void Go(string goal, params string[] ways)
    {
        var presses = new Dictionary<string, int>();
        var since = Stopwatch.StartNew();
        var before = Look();
        WaitFor($"'{goal}' by pressing {string.Join(", ", ways)}", () =>
        {
            var screen = Look();
            if (screen.Shows(goal))
                return true;
            if (screen.Heading != before.Heading)
                presses.Clear();
            var choices = ways.Select(screen.Find).OfType<Target>().ToList();
            var way = choices.MinBy(choice => presses.GetValueOrDefault(choice.Path));
            var quiet = since.Elapsed.TotalSeconds;
            if (way != null && way.IsAt(before.Find(way.Path)) && (presses.Count == 0 || quiet > (presses.ContainsKey(way.Path) ? RepeatAfter : OtherAfter)))
            {
                Click(way);
                presses[way.Path] = presses.GetValueOrDefault(way.Path) + 1;
                since.Restart();
            }
            else if (choices.Count == 0 && ways.Contains(Escape) && quiet > OtherAfter)
            {
                if (screen.HasPopup)
                    PressKey(Escape);
                else
                    MakeMove(screen);
                since.Restart();
            }
            before = screen;
            return false;
        });
    }

    /// <summary>Goes to the lobby as a player does, from wherever he is and through all that opens on the way.</summary>
    public void GoToLobby() => Go("Lobby/Menu/MenuButton", waysToLobby);

    public void Drag(string from, string to) => Drag(Find(from), Find(to), holdSeconds: 0);

    /// <summary>Plays at the table, one sensible move after another, until this can be pressed, or is the open scene, popup or overlay.</summary>
    public void PlayUntil(string what)
    {
        var made = "";
        var since = Stopwatch.StartNew();
        for (var screen = Look(); !screen.Shows(what); screen = Look())
        {
            if (screen.Move is [var number, ..] && number != made)
            {
                made = number;
                since.Restart();
                MakeMove(screen);
            }
            else if (since.Elapsed.TotalSeconds > LongestPauseInPlay + Patience)
            {
                throw new TimeoutException($"There was no move to make for {since.Elapsed.TotalSeconds:0} s, and '{what}' didn't come. The program last showed:\n{screen.Report}");
            }
            Thread.Sleep(pause);
        }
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
    /// <exception cref="InvalidOperationException">The program did not end as it should.</exception>
    public void Stop()
    {
        try
        {
            var ownNumber = $"{Look().Program}";
            var process = Run("xdotool", "getwindowpid", FindWindow()).Trim();
            // Wine numbers its processes itself, and a signal would end them at once, without a chance to write their files.
            if (process == ownNumber)
                Kill(process);
            else
                Run("wine", "taskkill", "/pid", ownNumber);
            WaitFor("the program's end", () => !FindProcesses().Contains(process));
            WaitFor("the exit code", () => File.Exists(ExitFile) && File.ReadAllText(ExitFile).EndsWith('\n'));
        }
        finally
        {
            CloseScreen();
        }
        // The next start takes any of them for an open program.
        WaitFor("the virtual screen's end", () => !FindProcesses().Any());
        if (File.ReadAllText(ExitFile).Trim() is var code and not "0")
            throw new InvalidOperationException($"The program ended with exit code {code}.");
    }

    /// <summary>Ends the screen and whatever still runs on it, even a program that hangs.</summary>
    public void CloseScreen()
    {
        Kill([.. FindProcesses()]);
        for (var since = Stopwatch.StartNew(); FindProcesses().Any() && since.Elapsed.TotalSeconds < HangsAfter;)
            Thread.Sleep(pause);
        // The program ends in its next frame, which a hanging one never comes to.
        Kill(["-KILL", .. FindProcesses()]);
    }

    /// <summary>Returns the errors that the program has logged, and what the sound library wrote beside the log.</summary>
    public string Errors() => string.Join('\n', File.ReadLines(LogFile)
        .Where(line => line.StartsWith("Error", StringComparison.Ordinal) || line.StartsWith("ALSA", StringComparison.Ordinal)));

    /// <summary>The number of different colours that the window shows.</summary>
    public int CountColours()
    {
        var picture = Path.Combine(folder, "window.png");
        TakePicture(picture);
        return int.Parse(Run("identify", "-format", "%k", picture), CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// The ids of all processes that were started for this folder and still run. An id that was written down could belong to somebody else's by now.
    /// </summary>
    private IEnumerable<string> FindProcesses() => Directory.EnumerateDirectories("/proc").Where(process =>
    {
        try
        {
            return char.IsDigit(Path.GetFileName(process)[0]) && File.ReadAllText(Path.Combine(process, "environ")).Split('\0').Contains(Mark);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // It has just ended, or belongs to another user.
            return false;
        }
    }).Select(process => Path.GetFileName(process));

    // The shell's own command; not every machine has a program for it. One that has just ended by itself is no error.
    private void Kill(params string[] processes) => Run("sh", ["-c", "kill \"$@\" 2>/dev/null; true", "", .. processes]);

    /// <summary>Makes the <see cref="Screen.Move"/>, if there is one.</summary>
    private void MakeMove(Screen screen)
    {
        if (screen.Move is [_, "tap", var place, var times])
            Point(["mousemove", "--window", "WINDOW", .. place.Split(','), "click", "--repeat", times, "--delay", "60", "1"]);
        else if (screen.Move is [_, "drag", var from, var to, var holdSeconds])
            Drag(screen.Find("@" + from)!, screen.Find("@" + to)!, double.Parse(holdSeconds, CultureInfo.InvariantCulture));
    }

    /// <summary>Waits until it is there and stands still.</summary>
    private Target Find(string what)
    {
        Target? before = null;
        WaitFor($"'{what}'", () =>
        {
            var now = Look().Find(what);
            var stands = now?.IsAt(before) == true;
            before = now;
            return stands;
        });
        return before!;
    }

    private void Click(Target target) => Point("mousemove", "--window", "WINDOW", $"{target.X}", $"{target.Y}", "sleep", ".05", "click", "1");

    private void WaitFor(string what, Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            if (watch.Elapsed.TotalSeconds > Patience)
            {
                var shown = File.Exists(ScreenFile) ? File.ReadAllText(ScreenFile) : "nothing";
                throw new TimeoutException($"Waited {Patience} s in vain for {what}. The program last showed:\n{shown}");
            }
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
    private void Launch(string script, params string[] arguments) =>
        Process.Start(InThisFolder("sh", ["-c", "exec </dev/null >/dev/null 2>&1; " + script, folder, .. arguments]))!.Dispose();

    /// <summary>Drags in a few parts, and lets the program take a step after each, since a busy machine would see one jump.</summary>
    private void Drag(Target from, Target to, double holdSeconds)
    {
        Point("mousemove", "--window", "WINDOW", $"{from.X}", $"{from.Y}", "mousedown", "1");
        Look();
        Thread.Sleep(TimeSpan.FromSeconds(holdSeconds));
        const int parts = 4;
        for (var part = 1; part <= parts; part++)
        {
            Point("mousemove", "--window", "WINDOW", $"{from.X + ((to.X - from.X) * part / parts)}", $"{from.Y + ((to.Y - from.Y) * part / parts)}");
            Look();
        }
        Look();
        Point("mouseup", "1");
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
        start.Environment[MarkName] = folder;
        start.Environment["WINEPREFIX"] = Path.Combine(folder, "wine");
        start.Environment["WINEDEBUG"] = "-all";
        foreach (var kind in new[] { "DATA", "CACHE", "CONFIG" })
            start.Environment[$"XDG_{kind}_HOME"] = Path.Combine(folder, kind.ToLowerInvariant());
        if (File.Exists(DisplayFile))
            start.Environment["DISPLAY"] = ":" + File.ReadAllText(DisplayFile).Trim();
        return start;
    }
}
