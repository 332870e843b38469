/*
 * Turns the command line into one of four runs: printing help, writing scene pictures, showing the
 * gallery, or playing the game. The last two share a hidden window host, and Run holds the program
 * until that host quits. The exit code is 0 for success, 1 when pictures had errors and 2 when the
 * start failed.
 */
using System.Diagnostics;
using System.Globalization;
using Desktop;
using Engine;
using Gallery;
using rummy;

const int CantStart = 2;

LenientWriter.ReplaceConsole();
// The fixed formats belong to no country.
var region = RegionInfo.CurrentRegion.TwoLetterISORegionName;
Game.FixFormats();
// Set only after Run returns. The finally block reads it once the using variables of the try
// block, host first and then game, have been disposed.
IEnumerable<string>? successor = null;
try
{
    var options = new Options(args);
    if (options.WantsHelp)
    {
        Console.WriteLine(Options.Help);
        return 0;
    }
    SystemMemory.KeepLittle();
    NativeLibraries.Load();
    var scenes = new Lazy<SceneList>();
    if (options.PictureFile != null)
        return WritePictures(scenes.Value, options, options.PictureFile);
    // A wrong name is told before a window opens.
    var scene = options.Scene == null ? null : scenes.Value.Find(options.Scene);
    using var game = options.WantsGallery ? null : new GameStart(options, region);
    using var host = new WindowHost(options.WindowTitle, hidden: true, needsOpenGl: options.NeedsOpenGl);
    // The gallery turns only its stage round.
    host.RightToLeft = game != null && options.Look.RightToLeft;
    host.Log.Written += line =>
    {
        // Info lines need the verbose option; other levels always reach the error stream. That is
        // why the frame summary after Run is logged as a warning.
        if (options.IsVerbose || line.Level != LogLevel.Info)
            Console.Error.WriteLine(line);
    };
    if (options.FrameLimit is { } limit)
        host.Frames = new(host.Log, limit);
    if (options.Player != null)
        GameStart.PlayAs(host, options.Player);
    // Carries a failure out of the callback below, which can't return an exit code itself. It
    // quits the host, and the code after Run reports the text.
    var fault = "";
    Opening.Show(host, options.Look.Brand, game == null ? null : Game.Prepare(host, options.Look.Brand), async () =>
    {
        host.Log.Info($"The window came {SecondsSinceStart():0.00} s after the program was started.");
        try
        {
            if (game != null)
                await game.Begin(host);
            else
                GalleryShell.Open(host, new GalleryState(scenes.Value, scene ?? scenes.Value.Find("Engine"), options.Look));
        }
        catch (Exception e)
        {
            fault = $"The game can't start: {e.Message}";
            host.Quit();
        }
    });
    host.Scenes.Loaded += loaded => host.Log.Info($"The scene '{loaded}' came {SecondsSinceStart():0.00} s after the program was started.");
    host.Run();
    if (host.Frames != null)
        host.Log.Warning($"{host.Frames}");
    if (game?.NextBrand is { } brand)
        successor = options.ForBrand(brand);
    if (fault.Length == 0)
        return 0;
    Tell(fault, hadWindow: true);
    return CantStart;
}
catch (Exception e) when (e is ArgumentException or NoWindowException or IOException)
{
    Tell(e.Message);
    return CantStart;
}
finally
{
    // By now the preferences are written and the server's folder is free for the next program.
    if (successor != null)
        Process.Start(Path.Combine(AppContext.BaseDirectory, AppDomain.CurrentDomain.FriendlyName), successor).Dispose();
}

static double SecondsSinceStart() => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;

// On Windows an error gets both a line and a message box. Elsewhere the box also needs hadWindow
// and a redirected error stream, so a wrong scene name there gives only the line.
static void Tell(string error, bool hadWindow = false)
{
    Console.Error.WriteLine(error);
    // On Windows the published program has no terminal, and elsewhere it has none if it was started from a menu.
    if (OperatingSystem.IsWindows() || (hadWindow && Console.IsErrorRedirected))
        SystemMessage.ShowError("Rummy", error);
}

static int WritePictures(SceneList scenes, Options options, string file)
{
    // "all" in any casing writes every scene, and Steps then plays no part.
    var errors = options.Scene!.Equals("all", StringComparison.OrdinalIgnoreCase)
        ? ScenePictures.WriteAll(scenes, file, options.Look)
        : ScenePictures.Write(scenes.Find(options.Scene), file, options.Look, options.Steps);
    foreach (var error in errors)
        Console.Error.WriteLine(error);
    return errors.Count == 0 ? 0 : 1;
}
