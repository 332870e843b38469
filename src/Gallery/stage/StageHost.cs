using System.Diagnostics.CodeAnalysis;
using cardGames;
using common;
using Engine;

namespace Gallery;

/// <summary>How a scene is to look.</summary>
public sealed record Look(string Brand = "kavrels", bool RightToLeft = false, int Width = 1920, int Height = 1080)
{
    public static readonly string[] Brands = ["kavrels", "brisko", "tessora"];

    /// <summary>Content folders that go before the program's own: what is changed there is seen without a build.</summary>
    public IReadOnlyList<string> Folders { get; init; } = [];
}

/// <summary>A host that shows one scene. What the scene does to time, input or canvas stays in it.</summary>
public class StageHost : HeadlessHost
{
    private const double TimeToSettle = 1;
    private const double LongestPlay = 90;

    private readonly GalleryScene scene;
    private readonly ISoundDevice? loudspeakers;

    public StageHost(GalleryScene scene, Look look, ISoundDevice? loudspeakers = null) : base(look.Width, look.Height)
    {
        this.scene = scene;
        this.loudspeakers = loudspeakers;
        RightToLeft = look.RightToLeft;
        var brand = scene.Brand ?? look.Brand;
        if (scene.Player == null)
            SampleGame.Start(this, brand);
        else
            Game = new TestWorld { IsSeen = true }.Join(scene.Player, brand, this);
        Templates.Elements.Add(typeof(GalleryScene).Assembly);
        Templates.AddFolder(TemplateScene.OwnFolder);
        foreach (var folder in look.Folders)
            AddContent(folder);
        // The game has read its theme before.
        Templates.Reload();
        if (Game != null)
            Do(() => scene.Prepare(Game));
        Open();
    }

    public Stage Stage { get; private set; }

    /// <summary>This host as a game with a server; null unless the scene names a <see cref="GalleryScene.Player"/>.</summary>
    internal TestGame? Game { get; }

    /// <summary>True when the next picture can differ from the last one.</summary>
    public bool WantsDrawing => HasChanged;

    /// <summary>Begins the scene again, without what it has opened above itself.</summary>
    public void Reopen()
    {
        Do(CardGamesPopupManager.Instance.EndScene);
        Do(OverlaysManager.Instance.EndScene);
        // Popups are destroyed at the end of a step, and the new scene mustn't find them.
        Step(0);
        Open();
    }

    public void Play(SceneStep step) => Do(() => Guard(step.Play, null, $"the step '{step.Name}'"));

    /// <summary>Lets what has begun come to its end.</summary>
    public void Settle()
    {
        // A deal or a match takes game time, which a busy machine must not count against the time-out below.
        var limit = Time.Real + LongestPlay;
        while (Game != null && !Stage.IsComplete() && Time.Real < limit)
            Step(TestWorld.Frame);
        RunUntil(Stage.IsComplete, "the scene to be complete");
        Run(TimeToSettle);
    }

    public override void Dispose()
    {
        // The world goes last: its folder takes what the game writes at its end.
        using (Game?.World)
            base.Dispose();
    }

    protected override ISoundDevice? OpenSoundDevice() => loudspeakers;

    [MemberNotNull(nameof(Stage))]
    private void Open()
    {
        Stage = new Stage(this, Do(() => Scenes.Open(scene.Name, SceneContent.From(root =>
        {
            if (scene.Ground != null)
                AddGround(root, scene.Ground);
        }))).Root);
        // As the game does it, the scene begins within a step.
        MainThread.Post(() => Guard(() => scene.Build(Stage), null, $"building the scene '{scene}'"));
        Step(0);
    }

    private void AddContent(string folder)
    {
        Templates.AddFolder(folder);
        var art = Path.Combine(folder, "art");
        if (Directory.Exists(art))
            Pictures.Add(PictureSource.FromFolder(art));
    }

    private static void AddGround(Node root, string art) => new Node(root, "Ground", node =>
    {
        node.Fill();
        node.Add<Picture>(picture => (picture.Art, picture.Fit) = (art, PictureFit.Cover));
    });
}
