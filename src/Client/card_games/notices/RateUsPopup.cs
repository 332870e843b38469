using common;
using Engine;

namespace cardGames.views.popups;

/// <summary>Asks for a rating of one to five kavrels. The best one leads to the store; nothing is stored or sent.</summary>
public sealed class RateUsPopup : PopupBase
{
    private static readonly string[] m_question_kavrel_texts = ["not at all", "not so much", "it's ok", "i like it", "it's great"];

    private int m_selected_index;

    public List<Picture> m_kavrels = [];

    /// <summary>The art of a kavrel that counts towards the rating, and of one that doesn't.</summary>
    public string m_selected_kavrel = "";
    public string m_NOT_selected_kavrel = "";
    public Node m_rate_question = null!;
    public Node m_rate_store = null!;
    public Text m_question_text = null!;
    public Text m_store_text = null!;
    public Button m_submit_button = null!;

    protected override void OnStarted()
    {
        base.OnStarted();
        m_store_text.Content = "Thanks For Your Feedback!\nPlease rate us on Google Play";
    }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        // A rating that was chosen before another popup covered this one still counts.
        m_submit_button.Reacts = m_selected_index > 0;
        CardGamesPopupManager.Instance.UserSeenRateUsPopup = true;
    }

    /// <param name="kavrel_index">From 1 to 5.</param>
    public void BT_RateKavrelClicked(int kavrel_index)
    {
        foreach (var (index, kavrel) in m_kavrels.Index())
            kavrel.Art = index < kavrel_index ? m_selected_kavrel : m_NOT_selected_kavrel;
        m_selected_index = kavrel_index;
        m_question_text.Content = m_question_kavrel_texts[kavrel_index - 1].ToUpperInvariant();
        m_submit_button.Reacts = true;
    }

    public void BT_QuestionRateClicked()
    {
        if (m_selected_index == m_question_kavrel_texts.Length)
            OpenStore();
        Leave();
        m_rate_question.Active = false;
    }

    public void BT_StoreRateClicked()
    {
        OpenStore();
        Leave();
    }

    public void BT_SupportOKClicked()
    {
        WebExternalController.Instance.OpenSupportPage();
        Leave();
    }

    public void BT_LaterClicked() => Leave();

    public void BT_DoNothingOKClicked() => Leave();

    public override void CloseButtonClicked() => Leave();

    private void OpenStore()
    {
        VersionController.Instance.OpenAppStore();
        m_rate_store.Active = false;
    }
}
