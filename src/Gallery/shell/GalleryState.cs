namespace Gallery;

/// <summary>What a person has chosen in the gallery.</summary>
public sealed class GalleryState(SceneList scenes, GalleryScene scene, Look look)
{
    /// <summary>Width by height of the scene's canvas; 0 takes all the room there is.</summary>
    public static readonly float[] Shapes = [0, 4f / 3, 16f / 9, 21f / 9];

    public static readonly double[] Speeds = [0, .25, 1, 4];

    public SceneList Scenes => scenes;
    public GalleryScene Scene { get; set; } = scene;
    public Look Look { get; set; } = look;
    public int Shape { get; set; }
    public int Speed { get; set; } = Array.IndexOf(Speeds, 1);
    public bool ShowsTree { get; set; }
    public string Search { get; set; } = "";

    /// <summary>The scenes that fit what is searched.</summary>
    public IEnumerable<GalleryScene> Found => scenes.All.Where(scene =>
        scene.Name.Contains(Search, StringComparison.OrdinalIgnoreCase) || scene.Group.Contains(Search, StringComparison.OrdinalIgnoreCase));
}
