using System.Collections;
using common;
using Engine;

namespace rummy.utils;

public sealed partial class AsyncSceneLoader
{
    /// <summary>What the transition's curtain takes to close or to open.</summary>
    private const double CurtainSeconds = .45;

    /// <summary>Seconds of real time after which the curtain opens even on a scene whose pictures are still being drawn.</summary>
    private const double LongestWaitForPictures = 2;

    private const float ReadyProgress = .9f;

    /// <summary>For developers: a scene that is ready waits for a key.</summary>
    public bool pressToProceed;
    public bool debugProgress;

    /// <summary>Called in every frame while a scene loads, but not at its end.</summary>
    public Action<float>? progressCallBack;

    /// <summary>True while the curtain hides the scene that has arrived. What the player is to see from its beginning waits for the end of this.</summary>
    public bool IsCurtainClosed { get; private set; }

    public static bool UsesTransition => LocalDataController.instance.GetSettingAsBool("TransitionSceneActive", true);

    private IEnumerator LoadAll()
    {
        while (requests.FirstOrDefault() is { } request)
        {
            if (request.Scene != GameScenes.Lobby && Host.Scenes.All.FirstOrDefault(scene => scene.Name == request.Scene) is { } table)
                Arrive(request, table);
            else
                yield return UsesTransition ? LoadThroughTransition(request) : LoadDirectly(request, isCovered: false);
            requests.RemoveAt(0);
        }
    }

    private IEnumerator LoadThroughTransition(Request request)
    {
        var left = Host.Scenes.Active;
        yield return null;
        yield return Host.Scenes.Load(GameScenes.Transition, additive: true).Completion;
        if (CurrentScene != ActiveScene.Lobby)
        {
            SoundsController.Instance.BeginNoClips(CurtainSeconds);
            yield return Wait.Seconds(CurtainSeconds);
        }
        EmptyLayers();
        Unload(left);
        IsCurtainClosed = true;
        yield return LoadDirectly(request, isCovered: true);
    }

    /// <param name="isCovered">The transition is the active scene, and the one before it is gone.</param>
    private IEnumerator LoadDirectly(Request request, bool isCovered)
    {
        var left = Host.Scenes.Active;
        yield return null;
        Host.Scenes.Loaded += Enter;
        yield return Follow(Host.Scenes.Load(request.Scene, additive: true, held: pressToProceed));
        Host.Scenes.Loaded -= Enter;
        // Whoever waits is also told after a load that failed.
        if (!request.HasArrived)
            Arrive(request, null);
        if (isCovered)
            yield return Host.Pictures.Completion(LongestWaitForPictures);
        IsCurtainClosed = false;
        AnimateTransitionOut?.Invoke();
        if (isCovered)
            yield return Wait.Seconds(CurtainSeconds);
        Unload(left);

        void Enter(Scene scene)
        {
            if (scene.Name != request.Scene)
                return;
            if (!isCovered)
                EmptyLayers();
            Arrive(request, scene);
        }
    }

    private IEnumerator Follow(SceneLoad load)
    {
        Host.Input.KeyPressed += Release;
        while (!load.IsDone)
        {
            if (debugProgress)
                LoggerController.Write($"Loading progress: {load.Progress * 100}%");
            Host.Raise(progressCallBack, load.Progress);
            yield return null;
        }
        Host.Input.KeyPressed -= Release;

        void Release(KeyPress _) => load.IsHeld &= load.Progress < ReadyProgress;
    }

    private void Unload(Scene? scene)
    {
        if (scene != null)
            Host.Scenes.Unload(scene);
    }
}
