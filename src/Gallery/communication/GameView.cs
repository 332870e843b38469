using Engine;
using SkiaSharp;

namespace Gallery.communication;

/// <summary>Lays what a game without a window shows over the scene.</summary>
[Element]
public sealed class GameView : HostView
{
    private HeadlessHost? game;

    public GameView() => Ground = SKColors.Transparent;

    protected override HeadlessHost? Inner => game;

    /// <param name="game">None while it has nothing to show.</param>
    public void Show(HeadlessHost? game)
    {
        this.game = game;
        Node.Active = game != null;
        if (game == null)
            return;
        game.Pictures.Gpu = Host.Pictures.Gpu;
        game.SetSize(Pixels.Width, Pixels.Height);
        Redraw();
    }
}
