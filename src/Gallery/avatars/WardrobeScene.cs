using cardGames.views;
using common.models;
using Engine;
using LocalServer;
using SkiaSharp;

namespace Gallery.avatars;

/// <summary>A scene with a server, the whole wardrobe and the list of unwanted words.</summary>
public abstract class WardrobeScene : GalleryScene
{
    private static readonly (string Light, string Dark)[] grounds = [("#F6D9A0", "#C98F4A"), ("#BFE0E8", "#5D97AE"), ("#D5E6C8", "#7FA57E"), ("#F3CDB8", "#C07E68")];

    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LoadWardrobe();
        game.LogIn();
    }

    /// <summary>Shows the model in the first avatar below the node.</summary>
    /// <param name="ground">Chooses one of four colours for those who have no trophy behind them.</param>
    protected static MAvatarView Show(Node place, MAvatarModel model, int ground = 0)
    {
        var view = place.GetBelow<MAvatarView>()!;
        var shape = view.Node.Find("Ground")!.Get<Shape>()!;
        shape.Color = SKColor.Parse(grounds[ground % grounds.Length].Light);
        shape.EndColor = SKColor.Parse(grounds[ground % grounds.Length].Dark);
        view.SetAvatarModel(model);
        return view;
    }
}
