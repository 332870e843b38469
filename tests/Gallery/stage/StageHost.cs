using System.Reflection;
using Engine;

namespace Gallery;

/// <summary>How a scene is to look.</summary>
public sealed record Look(string Brand = "kavrels", int Width = 1920, int Height = 1080)
{
    public static readonly string[] Brands = ["kavrels", "brisko", "tessora"];
}

/// <summary>A host that shows one scene.</summary>
public sealed class StageHost : HeadlessHost
{
    private const double TimeToSettle = 1;

    public StageHost(GalleryScene scene, Look look) : base(look.Width, look.Height)
    {
        Templates.Elements.Add(Assembly.Load("Client"));
        Templates.Elements.Add(typeof(GalleryScene).Assembly);
        Templates.AddFolder(TemplateScene.OwnFolder);
        Templates.Theme = Templates.ReadTheme(look.Brand);
        Stage = new Stage(this, Scenes.Open(scene.Name, SceneContent.From(root =>
        {
            if (scene.Ground != null)
                AddGround(root, scene.Ground);
        })).Root);
        Guard(() => scene.Build(Stage), null, $"building the scene '{scene}'");
    }

    public Stage Stage { get; }

    public void Play(SceneStep step) => Guard(step.Play, null, $"the step '{step.Name}'");

    /// <summary>Lets what has begun come to its end.</summary>
    public void Settle() => Run(TimeToSettle);

    private static void AddGround(Node root, string art) => new Node(root, "Ground", node =>
    {
        node.Fill();
        node.Add<Picture>(picture => (picture.Art, picture.Fit) = (art, PictureFit.Cover));
    });
}
