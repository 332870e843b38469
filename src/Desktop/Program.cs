using Desktop;
using Engine;
using Gallery;
using rummy;

const int CantStart = 2;

Game.FixFormats();
try
{
    var options = new Options(args);
    if (options.WantsHelp)
    {
        Console.WriteLine(Options.Help);
        return 0;
    }
    NativeLibraries.Load();
    var scenes = new Lazy<SceneList>();
    if (options.PictureFile != null)
        return WritePictures(scenes.Value, options, options.PictureFile);
    // A wrong name is told before a window opens.
    var scene = options.Scene == null ? null : scenes.Value.Find(options.Scene);
    using var game = new GameStart();
    using var host = new WindowHost("Rummy");
    host.Log.Written += line =>
    {
        if (options.IsVerbose || line.Level != LogLevel.Info)
            Console.Error.WriteLine(line);
    };
    if (options.Player != null)
        GameStart.PlayAs(host, options.Player);
    var fault = "";
    Opening.Show(host, options.Look.Brand, async () =>
    {
        try
        {
            // The game has no screen of its own yet, so it shows one of the gallery's.
            GalleryShell.Open(host, new GalleryState(scenes.Value, scene ?? scenes.Value.Find("Engine"), options.Look));
            if (!options.WantsGallery)
                await game.Begin(host, options);
        }
        catch (Exception e)
        {
            fault = $"The game can't start: {e.Message}";
            host.Quit();
        }
    });
    host.Run();
    if (fault.Length == 0)
        return 0;
    Console.Error.WriteLine(fault);
    return CantStart;
}
catch (Exception e) when (e is ArgumentException or NoWindowException)
{
    Console.Error.WriteLine(e.Message);
    return CantStart;
}

static int WritePictures(SceneList scenes, Options options, string file)
{
    var errors = options.Scene!.Equals("all", StringComparison.OrdinalIgnoreCase)
        ? ScenePictures.WriteAll(scenes, file, options.Look)
        : ScenePictures.Write(scenes.Find(options.Scene), file, options.Look, options.Steps);
    foreach (var error in errors)
        Console.Error.WriteLine(error);
    return errors.Count == 0 ? 0 : 1;
}
