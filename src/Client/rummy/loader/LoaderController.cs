using System.Collections;
using Engine;
using rummy;

namespace common;

/// <summary>The first scene: plays the logo, shows the splash picture if it comes in time, and loads the lobby.</summary>
[Element]
public sealed class LoaderController : Component
{
    public enum State { Disabled = 0, Init = 1, Logo = 2, Loader = 3 }

    private const string FirstUseOnDevice = "firstUseOnDevice";

    /// <summary>The login fills the rest of the bar.</summary>
    private const float ShareOfBar = .5f;

    /// <summary>The lobby is ready within a frame, in which splash and bar would only flash. In game time, so that one slow frame doesn't use it up.</summary>
    private const double ShortestLoadSeconds = .25;

    private bool ready;

    public State state;
    public LoaderProgressBar m_loader = null!;
    public string m_lobby_scene_name = GameScenes.Lobby;
    public Picture m_bgImage = null!;
    public Node defaultLogo = null!;
    public Node LogoAnimationContainer = null!;
    public Node LoaderContainer = null!;
    public Animator logoAnimation = null!;
    public SoundSource introSound = null!;

    protected override void OnCreated() => m_loader.UpdateImmediate(0);

    protected override void OnStarted() => LocalDataController.instance.Init();

    protected override void OnUpdate()
    {
        var logoPlays = logoAnimation.Current is { IsRunning: true };
        if (state != State.Loader && !(state == State.Logo && logoPlays))
            SetState(state + 1);
    }

    public void SetState(State newState)
    {
        switch (newState)
        {
            case State.Init:
                Init();
                break;
            case State.Logo:
                ShowLogo();
                break;
            case State.Loader:
                Run(LoadGameScene());
                break;
        }
        state = newState;
    }

    public void Button_SupportClicked() => WebExternalController.Instance.OpenSupportForWhoeverIsHere();

    public IEnumerator LoadGameScene()
    {
        while (!ready)
            yield return null;
        m_loader.UpdateImmediate(0);
        LogoAnimationContainer.Active = false;
        LoaderContainer.Active = true;
        var load = Host.Scenes.Load(m_lobby_scene_name, held: true);
        var begin = Host.Time.Game;
        for (var progress = 0f; !load.IsDone;)
        {
            var allowed = (float)((Host.Time.Game - begin) / ShortestLoadSeconds);
            progress = Math.Max(progress, Math.Min(load.Progress, allowed));
            m_loader.UpdateImmediate(progress * ShareOfBar);
            load.IsHeld = allowed < 1;
            yield return null;
        }
    }

    private void Init()
    {
        LoaderTrackerController.instance.TrackLoaderEvent(1, isCheckLastEventID: true);
        if (Host.Preferences.GetInt(FirstUseOnDevice) != 0)
        {
            Run(FetchSplash());
            return;
        }
        Host.Preferences.SetInt(FirstUseOnDevice, 1);
        ready = true;
    }

    private void ShowLogo()
    {
        LogoAnimationContainer.Active = true;
        // The jingle is longer than this scene, so it leaves the scene and ends by itself.
        var jingle = introSound.Node;
        Host.Scenes.Keep(jingle);
        jingle.Active = true;
        introSound.Playing?.Ended += _ => jingle.Destroy();
    }

    private IEnumerator FetchSplash()
    {
        var splash = Node.Add<SplashDownload>();
        yield return Wait.Until(() => splash.HasEnded);
        if (splash.Sprite is { } sprite)
        {
            RemoteAssetManager.instance.BgSprite = sprite;
            m_bgImage.Art = sprite;
            // A large picture takes some frames to draw; the logo stays until then.
            yield return m_bgImage.Arrival;
            m_bgImage.Node.Active = true;
            defaultLogo.Active = false;
        }
        ready = true;
    }
}
