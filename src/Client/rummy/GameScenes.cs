using common;
using Engine;

namespace rummy;

/// <summary>The scenes of the game, by the names under which <see cref="Scenes.Load"/> finds them. The scene "Lobby" is the template LobbyScreen.xml.</summary>
public static class GameScenes
{
    public const string Loader = "Loader";
    public const string Lobby = "Lobby";

    internal static SceneContent ContentOf(string scene) => SceneContent.From(root =>
    {
        var screen = root.Host.Templates.Open(scene + "Screen", root);
        // The template leaves the loader switched off, so that opening it for a look doesn't start the game.
        screen.Get<LoaderController>()?.Enabled = true;
    });
}
