using cardGames.topicals.models;
using common;
using common.ims;
using rummy.controllers;
using rummy.views.popups;

namespace cardGames;

// What opens the event's popup, and what the popup opens.
public sealed partial class NewTopicalsController
{
    private const string OpenedEventKey = "topical_id";

    /// <summary>Seconds in which a login has its event. One that comes later has nothing to do with the message any more.</summary>
    private const double LongestWish = 30;

    /// <summary>A message has asked for the popup before the event was there, which counts until this real time.</summary>
    private double wishedUntil;

    /// <summary>For messages: those of a login may come before the event, whose popup then opens as soon as it can.</summary>
    public void OpenForMessage(AddMode addMode)
    {
        wishedUntil = IsActive ? 0 : Host.Time.Real + LongestWish;
        OpenTopicalPopup(addMode);
    }

    public void OpenTopicalPopup(AddMode addMode)
    {
        if (IsActive)
            CardGamesPopupManager.Instance.ShowTopicalPopup(addMode, popup: null);
    }

    public void FooterButtonClicked()
    {
        if (!IsTopicalRequirementsFilled())
            Tell($"CONTENT LOCKED\nThis feature will unlock as soon as you reach Level {MinTopicalLevel}!");
        else if (CurrentlyActiveTopical == null)
            Tell("Stay tuned, a new event is coming soon!");
        else
            OpenTopicalPopup(AddMode.ShowAndRemove);

        static void Tell(string message) => PopupManager.Instance.ShowMessagePopup(message, AddMode.ShowAndRemove);
    }

    /// <summary>Sits down at a table that the event's message offers.</summary>
    public void OpenTableFromTopicalPopup(int index)
    {
        if (IMSController.Instance.GetTopicalZone() is not { } zone)
            return;
        zone.QuestTableGraphic = CurrentlyActiveTopical?.TableThemeBundlePath ?? "";
        IMSController.Instance.ExecuteAction(zone, index);
    }

    public void FirstTimeTopicalClicked(Topical? topical)
    {
        if (topical != null)
            Host.Preferences.SetInt(OpenedEventKey, topical.TopicalId);
    }

    /// <summary>Keeps what the table has shown of an event's points, for the next time that its bar fills.</summary>
    public void SetActiveTopicalProgress(int topicalId, string progress) => Host.Preferences.SetText(ProgressKey(topicalId), progress);

    public string GetActiveTopicalProgress(int topicalId) => Host.Preferences.GetText(ProgressKey(topicalId), "");

    private static string ProgressKey(int topicalId) => $"TopicalProgress_{topicalId}";

    /// <summary>Shows a new row of chests in place of the old one. Behind another popup it waits, and over a match it doesn't come at all.</summary>
    private void ReopenPopup()
    {
        var popups = PopupManager.Instance;
        var open = popups.Node.AllBelow<RummyTopicalsPopupV2>().Where(popup => !popup.IsDismissed).ToList();
        if (open.Count == 0)
        {
            PopupTiming.Instance.Owe(OpenOwed);
            return;
        }
        // The one on top, which may still be on its way in.
        var isCovered = popups.m_popups.Node.AllBelow<PopupBase>().LastOrDefault(popup => !popup.IsDismissed) is not (null or RummyTopicalsPopupV2);
        open.ForEach(popups.HidePopup);
        OpenTopicalPopup(isCovered ? AddMode.DontShowIfPopupShown : AddMode.ShowAndRemove);
    }

    private void OpenOwed() => OpenTopicalPopup(AddMode.ShowAndRemove);
}
