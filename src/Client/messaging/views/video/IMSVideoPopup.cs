/*
 * Shows a loader while the clip loads and swaps it for the video once the player reports a start;
 * a failure is logged and closes the popup. Playback begins after the enter animation and halts
 * while the game is in the background. A click leaves the popup and runs the zone's action.
 */
using common.ims.model;
using Engine;

namespace common.ims.views;

/// <summary>Plays a clip. A click on it runs the zone's action.</summary>
public sealed class IMSVideoPopup : PopupBase
{
    private IMSInteractionZone? m_iZone;

    public ClipPlayer m_player = null!;
    public Node m_loader = null!;
    public Group m_videoContent = null!;

    /// <param name="videoUrl">The video's id; null takes the zone's parameter "videoUrl".</param>
    public void Init(string? videoUrl, IMSInteractionZone? iZone)
    {
        m_iZone = iZone;
        m_player.VideoId = videoUrl ?? iZone?.OptionalParam("videoUrl") ?? "";
    }

    public override void OnEnterAnimDone()
    {
        base.OnEnterAnimDone();
        m_player.Play();
    }

    public override void CloseButtonClicked() => Leave();

    public void OnVideoClicked()
    {
        // Without a zone there is nothing to run, and a click leaves the popup open.
        if (m_iZone == null)
            return;
        Leave();
        IMSController.Instance.ExecuteAction(m_iZone);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_videoContent.Opacity = 0;
        m_player.VideoStarted += ShowVideo;
        m_player.VideoFailed += GiveUp;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        // Has to come before the first Play, which raises VideoFailed, and so closes the popup, if
        // no token was given.
        m_player.SignIn(LocalDataController.instance.GetSetting("VideoHostToken", ""));
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += m_player.Pause;
        background.OnBackFromBackground += Resume;
        AtEnd(() =>
        {
            background.OnGoingToBackground -= m_player.Pause;
            background.OnBackFromBackground -= Resume;
        });
    }

    private void Resume(bool sessionTimeout, TimeSpan away)
    {
        // After a session timeout the clip stays paused.
        if (!sessionTimeout)
            m_player.Play();
    }

    private void ShowVideo()
    {
        m_loader.Active = false;
        m_videoContent.Opacity = 1;
    }

    private void GiveUp(string reason)
    {
        LoggerController.Warning($"The video '{m_player.VideoId}' can't be played: {reason}");
        Leave();
    }
}
