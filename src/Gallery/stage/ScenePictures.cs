using System.Diagnostics;
using Engine;
using SkiaSharp;

namespace Gallery;

/// <summary>Writes scenes as PNG files.</summary>
public static class ScenePictures
{
    /// <summary>Plays the steps of these names and writes what is seen then.</summary>
    /// <returns>What went wrong in the scene.</returns>
    public static IReadOnlyList<string> Write(GalleryScene scene, string file, Look look, IEnumerable<string> steps)
    {
        using var host = new StageHost(scene, look);
        host.Settle();
        foreach (var name in steps)
        {
            host.Play(host.Stage.Find(name));
            host.Settle();
        }
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using (var picture = host.Picture())
        using (var png = picture.Encode(SKEncodedImageFormat.Png, 100))
        using (var stream = File.Create(file))
            png.SaveTo(stream);
        return [.. host.TakeErrors().Select(line => $"{scene}: {line.Text}{PlaceOf(line.Exception)}")];
    }

    /// <summary>The first line of our own code that an exception names, such as " (PiggyPopup.cs, line 12)". A template's faults name their own.</summary>
    private static string PlaceOf(Exception? error)
    {
        var line = error is null or ContentException ? null : new StackTrace(error, fNeedFileInfo: true).GetFrames().FirstOrDefault(frame => frame.GetFileName() != null);
        return line == null ? "" : $" ({Path.GetFileName(line.GetFileName())}, line {line.GetFileLineNumber()})";
    }

    /// <summary>Writes every scene, with a folder for each group.</summary>
    public static IReadOnlyList<string> WriteAll(SceneList scenes, string folder, Look look) =>
        [.. scenes.All.AsParallel().SelectMany(scene => Write(scene, Path.Combine(folder, FileName(scene.Group), FileName(scene.Name) + ".png"), look, []))];

    private static string FileName(string name) => name.Replace(' ', '-').ToLowerInvariant();
}
