using Desktop;
using Engine;
using Gallery;

const int CantStart = 2;

try
{
    var options = new Options(args);
    if (options.WantsHelp)
    {
        Console.WriteLine(Options.Help);
        return 0;
    }
    var scenes = new SceneList();
    if (options.PictureFile != null)
        return WritePictures(scenes, options, options.PictureFile);
    var scene = scenes.Find(options.Scene ?? "Engine");
    using var host = new WindowHost("Rummy");
    host.Log.Written += line => Console.Error.WriteLine(line);
    GalleryShell.Open(host, scene);
    host.Run();
    return 0;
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
