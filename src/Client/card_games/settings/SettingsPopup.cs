using cardGames.models;
using common;
using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>Volumes, notifications, the player's accounts, and the support's tools.</summary>
public abstract partial class SettingsPopup : PopupBase
{
    private const double SEC_TO_OPEN = .1;

    private float m_sfx_old;
    private float m_music_old;

    public Slider m_sfx_slider = null!;
    public Slider m_music_slider = null!;
    public Toggle m_notifications_toggle = null!;
    public Text m_userIdText = null!;
    public Node m_sendLogBtn = null!;
    public Node m_loginAsUserButton = null!;

    private static StateController State => StateController.Instance;
    private static CardGamesSoundsController Sounds => CardGamesSoundsController.Instance;

    public override void Show(PopupManager manager)
    {
        Disable_fb_connect_button |= SignInProviders.IsSupportLooking || BaseAsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game;
        base.Show(manager);
        m_game_center_row.Active = false;
        m_apple_row.Active = false;
        SetButtons();
        m_userIdText.Content = "User ID: " + State.GenerateUserHash(ModelManager.Instance.GetUser()?.GetID() ?? 0);
        m_sendLogBtn.Active = SupportTools.MaySendLog;
        m_loginAsUserButton.Active = SupportTools.MayLogInAsOtherUser;
    }

    public override void CloseButtonClicked() => Leave();

    public virtual void SetButtons()
    {
        m_sfx_slider.Value = m_sfx_old = State.GetSFXSetting();
        m_music_slider.Value = m_music_old = State.GetMusicSetting();
        UpdateSFXSlider();
        UpdateMusicSlider();
        m_notifications_toggle.On = State.GetNotificationSetting();
        ShowAccounts();
    }

    public void UpdateSFXSlider() => Sounds.ChannelAdjustment(music_channel: false, m_sfx_slider.Value);

    public void UpdateMusicSlider() => Sounds.ChannelAdjustment(music_channel: true, m_music_slider.Value);

    public void OnSFXSliderReleased()
    {
        OnPointerUp();
        PlaySoundOfEnd(m_sfx_slider);
        InvokingUtils.InvokeNextFrame(Sounds.SliderValueChangedSFX, this);
    }

    public void OnMusicSliderReleased()
    {
        OnPointerUp();
        PlaySoundOfEnd(m_music_slider);
    }

    public void OnMuteSFXButton()
    {
        m_sfx_slider.Value = m_sfx_old = 0;
        State.SaveSFX(0);
    }

    public void OnMuteMusicButton()
    {
        m_music_slider.Value = m_music_old = 0;
        State.SaveMusic(0);
    }

    public virtual void NotificationsButtonClicked(bool isOn)
    {
        // The toggle also reports the value that the popup has put in.
        if (isOn == State.GetNotificationSetting())
            return;
        if (!isOn)
            NotificationController.Instance.CancelPendingNotifications();
        State.SaveNotifications(isOn ? 1 : 0);
    }

    public void Button_Privacy() => AfterPress(() => WebExternalController.Instance.OpenHelpPage(WebPages.Privacy));

    public void Button_DeleteAccount() => AfterPress(() =>
    {
        ShowDeleteAccountPopup();
        Leave();
    });

    public void Button_SendPlayerLog()
    {
        if (!SupportTools.MaySendLog)
            return;
        PopupManager.Instance.ShowAutoMessagePopup("Log Sent", 1, AddMode.ShowAndRemove, override_depth: Depths.Notice);
        LoggerController.Instance.SendLogDataToServer("User", "User log sent from settings", LogLocal: true);
    }

    public void ButtonLoginAsUserIDClicked()
    {
        if (!SupportTools.MayLogInAsOtherUser)
            return;
        PopupManager.Instance.ShowChooseUserIDPopup();
        LoggerController.Write("Login as user popup");
    }

    protected abstract void ShowDeleteAccountPopup();

    private static void PlaySoundOfEnd(Slider slider)
    {
        if (slider.Value == slider.Min)
            Sounds.ButtonSetSliderClickedMin();
        else if (slider.Value == slider.Max)
            Sounds.ButtonSetSliderClickedMax();
    }

    private void AfterPress(Action action) => Delay(SEC_TO_OPEN, action, Clock.Real);

    /// <summary>Saves the volumes that have changed.</summary>
    private void OnPointerUp()
    {
        if (m_sfx_slider.Value != m_sfx_old)
        {
            m_sfx_old = m_sfx_slider.Value;
            State.SaveSFX(m_sfx_old);
            Sounds.CollectibleUnlocked();
            LoggerController.Write("OnPointerUp! SFX saved: " + m_sfx_old);
        }
        if (m_music_slider.Value != m_music_old)
        {
            m_music_old = m_music_slider.Value;
            State.SaveMusic(m_music_old);
            LoggerController.Write("OnPointerUp! Music saved: " + m_music_old);
            Sounds.PlayBGMusic(stop: false);
        }
    }
}
