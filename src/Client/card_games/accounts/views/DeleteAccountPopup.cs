using System.Collections;
using cardGames.comm;
using common;
using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>Deletes the account in three pages: a warning, a code to type back, and a countdown that can still be cancelled.</summary>
public sealed class DeleteAccountPopup : PopupBase
{
    private const string RANDOM_TEXT_PREFIX = "<color=#D99DF5>";
    private const string COUNTDOWN_PREFIX = "The application will close in : <color=#F4C404><b><cspace=-0.07em>";
    private const double COUNTDOWN_TIME = 10;
    private const double SecondsToOpenLink = .1;

    private string randomGeneratedCode = "";
    private Routine? timer_routine;
    private bool isRequestSent;

    public Text m_title = null!;
    public Node m_page1 = null!;
    public Node m_page2 = null!;
    public Node m_page3 = null!;
    public Button m_delete_button = null!;
    public Button m_cancel_button = null!;
    public Button m_cancel_deletion_button = null!;
    public TextField m_code_input_field = null!;
    public Text m_random_text = null!;
    public Text m_countdown_timer = null!;
    public Node m_input_tick = null!;
    public string confirmTitle = "";
    public List<Text> textsWithGameName = [];
    public string gameNameToken = "";

    public void Init(string gameName)
    {
        if (gameName == "")
            InvokingUtils.InvokeNextFrame(Leave, this);
        foreach (var text in textsWithGameName)
            text.Content = text.Content.Replace(gameNameToken, gameName);
    }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        // Another popup has covered the countdown: the player gets his ten seconds anew.
        if (m_page3.Active && !isRequestSent)
            timer_routine = Run(CountDown());
    }

    /// <summary>No request goes out while the player can't see and cancel the countdown.</summary>
    public override void Close()
    {
        timer_routine?.Stop();
        base.Close();
    }

    public override void CloseButtonClicked()
    {
        // Closing would look as if it had saved the account.
        if (!isRequestSent)
            Leave();
    }

    public void DeleteClicked()
    {
        if (m_page1.Active)
            AskForCode();
        else if (m_page2.Active)
            BeginCountdown();
    }

    public void VerifyInputField(string text)
    {
        if (m_page2.Active)
            m_input_tick.Active = m_delete_button.Reacts = text == randomGeneratedCode;
    }

    public void LearnMoreClicked() => Delay(SecondsToOpenLink, () => WebExternalController.Instance.OpenHelpPage(WebPages.AccountDeletion), Clock.Real);

    private void AskForCode()
    {
        m_page1.Active = false;
        m_page2.Active = true;
        randomGeneratedCode = $"{Host.Random.Next(1000, 9999)}";
        m_random_text.Content = RANDOM_TEXT_PREFIX + randomGeneratedCode;
        m_delete_button.Reacts = false;
        m_code_input_field.Select();
    }

    private void BeginCountdown()
    {
        m_page2.Active = false;
        m_page3.Active = true;
        m_title.Content = confirmTitle;
        m_delete_button.Node.Active = false;
        m_cancel_button.Node.Active = false;
        m_cancel_deletion_button.Node.Active = true;
        timer_routine = Run(CountDown());
    }

    // The end is a time of day, so seconds in the background count exactly once, whether the program runs there or not.
    private IEnumerator CountDown()
    {
        var end = Host.Time.Now.AddSeconds(COUNTDOWN_TIME);
        while (Host.Time.Now < end)
        {
            m_countdown_timer.Content = $"{COUNTDOWN_PREFIX}{Math.Ceiling((end - Host.Time.Now).TotalSeconds) - 1:0} seconds.";
            yield return null;
        }
        isRequestSent = true;
        m_cancel_deletion_button.Reacts = false;
        CardGamesCommManager.Instance.DeleteUserAccount();
    }
}
