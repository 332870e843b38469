using cardGames;
using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.utils;

/// <summary>
/// Takes the player from the lobby to a table and back. No request is lost: one for the scene that is being loaded shares that load,
/// and one for another scene waits for its turn. A completion runs when its scene is created and enabled, before anything in it starts.
/// </summary>
public sealed partial class AsyncSceneLoader : BaseAsyncSceneLoader
{
    /// <summary>The lobby's views may still read the table of the last match for this long.</summary>
    private const double SecondsToKeepTable = .66;

    /// <summary>The first one is being loaded.</summary>
    private readonly List<Request> requests = [];

    public static new AsyncSceneLoader Instance => Singles.Get<AsyncSceneLoader>();

    /// <summary>True from the call that asks for a scene until everything that was on screen before is gone.</summary>
    public bool IsLoading => requests.Count > 0;

    /// <summary>For what begins with a scene and is to be seen and heard together. The game's parts also run without a loader.</summary>
    public static Wait UntilSceneIsSeen => Wait.While(() => Singles.Find<AsyncSceneLoader>() is { IsLoading: true });

    public override int GameBuildIdx => GameScenes.BuildIndexOf(GameScenes.GinTable);

    public int LobbyBuildIdx => GameScenes.BuildIndexOf(GameScenes.Lobby);

    protected override void OnCreated()
    {
        base.OnCreated();
        Host.Scenes.ActiveChanged += TrackScene;
        AtEnd(() => Host.Scenes.ActiveChanged -= TrackScene);
    }

    /// <summary>Loads the lobby anew, also from the lobby.</summary>
    /// <param name="isReconnectFromGame">A new login follows, which fetches the quests itself.</param>
    public override void LoadLobbyScene(Action? action, bool isReconnectFromGame)
    {
        var oldTable = RummyModelManager.Instance.GetTable();
        Ask(GameScenes.Lobby, action, prepare: () =>
        {
            Host.SystemServices.KeepsAwake = false;
            Delay(SecondsToKeepTable, () => Forget(oldTable));
            LobbyController.Instance.RefreshLoadedLobby(isReconnectFromGame);
        });
    }

    /// <summary>Loads the table of the current match's game. If that table is there already, the completion runs inside this call.</summary>
    public override void LoadGameScene(Action? action)
    {
        Ask(GameScenes.TableOf(RummyModelManager.Instance.GetCurrGameType()), action, prepare: () =>
        {
            Host.SystemServices.KeepsAwake = true;
            GameController.Instance.SearchingForPlayers = false;
        });
    }

    /// <summary>Replaces all scenes with the first one.</summary>
    public void LoadLoadingScene() => Host.Scenes.Load(GameScenes.Loader);

    /// <summary>A quick return to a running game may have brought a new table meanwhile.</summary>
    private static void Forget(RummyTable? oldTable)
    {
        if (RummyModelManager.Instance.GetTable() == oldTable)
            RummyModelManager.Instance.SetTable(null);
    }

    private void Ask(string scene, Action? completion, Action prepare)
    {
        var request = requests.LastOrDefault();
        var isNew = request?.Scene != scene;
        if (isNew)
            requests.Add(request = new(scene, prepare));
        if (completion != null)
            request!.Completions.Enqueue(completion);
        if (request!.HasArrived)
            RunCompletions(request);
        else if (isNew && requests.Count == 1)
            Run(LoadAll());
    }

    private void Arrive(Request request, Scene? scene)
    {
        if (scene != null)
            Host.Scenes.Activate(scene);
        Host.Guard(request.Prepare, this, $"preparing scene '{request.Scene}'");
        request.HasArrived = true;
        RunCompletions(request);
    }

    private void RunCompletions(Request request)
    {
        while (request.Completions.TryDequeue(out var completion))
            Host.Guard(completion, this, $"what follows the loading of scene '{request.Scene}'");
    }

    private void TrackScene(Scene? scene)
    {
        CurrentScene = GameScenes.KindOf(scene?.Name) ?? CurrentScene;
        SceneUtils.Instance.RefreshComponents();
        LobbyController.Instance.IsLobbyScene = CurrentScene == ActiveScene.Lobby;
        Host.Pictures.DropIdle();
        LoggerController.Write("active scene is: " + CurrentScene);
    }

    /// <summary>The layers last for the whole run, but what lies on them belongs to the scene that is left.</summary>
    private static void EmptyLayers()
    {
        CardGamesPopupManager.Instance.EndScene();
        OverlaysManager.Instance.EndScene();
        ToastManager.Instance.RemoveToast();
    }

    private sealed record Request(string Scene, Action Prepare)
    {
        public Queue<Action> Completions { get; } = [];

        public bool HasArrived { get; set; }
    }
}
