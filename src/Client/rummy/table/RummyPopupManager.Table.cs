using cardGames.views.popups;
using common;
using Engine;
using rummy.views;

namespace rummy;

public sealed partial class RummyPopupManager
{
    /// <returns>Null if the notice of a lost connection is shown or waits; the score would cover it.</returns>
    public OverlayEndRound? ShowGinEndRound(bool client_win, int clientDeadwood, int opDeadwood, bool isGin, bool isUndercut, bool releaseQueue)
    {
        if (IsPopupOfTypeGoingToBeShown<DisconnectedPopup>() || IsPopupOfTypeGoingToBeShown<DisconnectPopup>())
            return null;
        return Show<OverlayEndRound>(AddMode.ShowAndRemove, fill: overlay => overlay.Init(client_win, clientDeadwood, opDeadwood, isGin, isUndercut, releaseQueue));
    }

    public void ShowKavrelsQuitPopup(AddMode addMode, long totalLoss, Action stay, Action quit) =>
        Show<KavrelsQuitPopup>(addMode, fill: popup => popup.Init(totalLoss, stay, quit));

    /// <param name="paidByVoucher">Puts a voucher where the question has its coin.</param>
    internal void ShowQuitQuestion(string question, bool paidByVoucher, Action stay, Action quit) =>
        Show<QuestionPopup>(AddMode.ShowAndRemove, template: "QuitQuestionPopup", fill: popup =>
        {
            popup.SetTexts(title: null, question, "Stay", "Quit");
            if (paidByVoucher)
                popup.m_question.Sprites = ["icon-voucher"];
            popup.Yes_action = stay;
            popup.No_action = quit;
        });

    internal QuitBriskoGamePopup ShowQuitCountdownPopup(Template template, GameMenuView menu) =>
        Show<QuitBriskoGamePopup>(AddMode.ShowAndRemove, fill: popup => popup.GameMenuView = menu, template: template.Name);
}
