using cardGames.topicals.models;
using common;
using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>
/// The popup that an event brings in its own bundle. It shows the current chest; once that is opened, a reel leads to the next one.
/// The bundle's template calls <see cref="SetTimer"/> and <see cref="WheelSpinDone"/> when it has entered.
/// </summary>
public class TopicalPopup : PopupBase
{
    /// <summary>How long a new chest is seen before the popup closes, in seconds.</summary>
    public const float CHEST_APPEARANCE_DURATION = 2;

    private const double TimeToSpin = 5;

    private TopicalActiveChestView topicalActiveChestView = null!;
    private TopicalChestWheelView topicalChestWheelView = null!;
    private TopicalLoungeProgressBar topicalLoungeProgressBar = null!;
    private Routine? m_quest_timer_routine;
    private string?[] m_dynamicInfoPopupSprites = [];
    private bool m_popupClosing;

    public Text? m_timerText;

    private static TopicalsController Controller => TopicalsController.Instance;

    private static Topical? HeldEvent => Controller.GetActiveTopical();

    private bool IsBusy => topicalActiveChestView.PlayingChestOpenAnimation || topicalChestWheelView.PlayingSpinningAnimation;

    public void SetReferences(TopicalActiveChestView activeChest, TopicalChestWheelView reel, TopicalLoungeProgressBar progressBar, Text? timerText)
    {
        topicalActiveChestView = activeChest;
        topicalChestWheelView = reel;
        topicalLoungeProgressBar = progressBar;
        m_timerText = timerText;
    }

    /// <summary>Gives the pictures of the two info pages.</summary>
    public void SetInfoPageDynamicPageSprites(string?[] sprites) => m_dynamicInfoPopupSprites = sprites;

    /// <summary>Counts down to the event's end, in days while there are any.</summary>
    public void SetTimer()
    {
        m_quest_timer_routine?.Stop();
        if (m_timerText != null && HeldEvent is { } topical)
            m_quest_timer_routine = Run(DateUtils.RunTimer(TimeLeftOf(topical), m_timerText, "", TimerExpired, dontShowTimeIfHaveDays: true));
    }

    /// <summary>Shows the current chest.</summary>
    public void WheelSpinDone()
    {
        topicalActiveChestView.Init(HeldEvent, ChestCollectDone, BUTTON_TopicalCloseClicked);
        Controller.UserSawCurrentChestInPopup = true;
        topicalLoungeProgressBar.Init(HeldEvent);
        topicalChestWheelView.ShowAtRest(HeldEvent);
    }

    public void ChestCollectDone()
    {
        Controller.UserSawCurrentChestInPopup = false;
        topicalChestWheelView.Init(HeldEvent, WheelSpinDone);
        topicalLoungeProgressBar.NoChest(HeldEvent?.TopicalPoints ?? 0);
        Delay(TimeToSpin, AutoSpin);
    }

    public void AutoSpin() => topicalChestWheelView.SpinClicked();

    /// <summary>A chest that the player hasn't seen yet is shown to him before the popup closes.</summary>
    public void BUTTON_TopicalCloseClicked()
    {
        if (IsBusy || m_popupClosing)
            return;
        m_popupClosing = true;
        if (Controller.UserSawCurrentChestInPopup)
        {
            Leave();
            return;
        }
        topicalChestWheelView.Init(HeldEvent, () =>
        {
            WheelSpinDone();
            InvokingUtils.InvokeInSeconds(CHEST_APPEARANCE_DURATION, Leave, host: this);
        });
        topicalChestWheelView.SpinClicked();
        Controller.UserSawCurrentChestInPopup = true;
    }

    public void BUTTON_InfoClicked()
    {
        if (IsBusy)
            return;
        if (m_dynamicInfoPopupSprites is not [var first, var second])
        {
            LoggerController.Write("Couldn't get sprites from asset bundles");
            (first, second) = (null, null);
        }
        CardGamesPopupManager.Instance.ShowTopicalInfoPopup(AddMode.ShowAndKeep, close_delegate: null, first, second);
    }

    public override void CloseButtonClicked() => Leave();

    protected static TimeSpan TimeLeftOf(Topical topical) => TimeSpan.FromSeconds(Math.Max(0, DateUtils.TotalSeconds(topical.EndDate)));

    protected void TimerExpired()
    {
        CardGamesPopupManager.Instance.ShowTopicalEndedPopup();
        Leave();
    }
}
