using Engine;

namespace common;

/// <summary>Knows which of the three scenes is on; the game's own loader does the loading.</summary>
public abstract class BaseAsyncSceneLoader : Component
{
    /// <summary>The tables of all three games count as Game.</summary>
    public enum ActiveScene { Loader = 0, Lobby = 1, Game = 2 }

    public static BaseAsyncSceneLoader Instance => Singles.Get<BaseAsyncSceneLoader>();

    public ActiveScene CurrentScene { get; set; }

    /// <summary>Set by the view that is shown between two scenes; called when the next scene has loaded.</summary>
    public Action? AnimateTransitionOut { get; set; }

    public abstract int GameBuildIdx { get; }

    protected override void OnCreated() => Singles.First(this);

    public abstract void LoadLobbyScene(Action? action, bool isReconnectFromGame);

    public abstract void LoadGameScene(Action? action);
}
