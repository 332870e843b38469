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
    if (options.PictureFile != null)
        return WritePictures(options, options.PictureFile);
    using var host = new WindowHost("Rummy");
    host.Log.Written += line => Console.Error.WriteLine(line);
    host.Run();
    return 0;
}
catch (Exception e) when (e is ArgumentException or NoWindowException)
{
    Console.Error.WriteLine(e.Message);
    return CantStart;
}

static int WritePictures(Options options, string file)
{
    var scenes = new SceneList();
    var errors = options.Scene!.Equals("all", StringComparison.OrdinalIgnoreCase)
        ? ScenePictures.WriteAll(scenes, file, options.Look)
        : ScenePictures.Write(scenes.Find(options.Scene), file, options.Look, options.Steps);
    foreach (var error in errors)
        Console.Error.WriteLine(error);
    return errors.Count == 0 ? 0 : 1;
}
