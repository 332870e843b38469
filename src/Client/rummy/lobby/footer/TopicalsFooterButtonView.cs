using cardGames;
using cardGames.models;
using cardGames.topicals.models;
using common;
using Engine;

namespace rummy.views;

/// <summary>The timed event's button. It shares its place in the footer with that of the quest.</summary>
[Element]
public sealed class TopicalsFooterButtonView : Component
{
    private const string OpenedKey = "topical_opened";

    public LobbyButtonFace face = null!;

    /// <summary>The player looks at the event, whichever way he has come: from now on it isn't new to him.</summary>
    public static void NoteSeen()
    {
        PreferencesWrapper.SetBool(OpenedKey, true);
        LobbyFooterView.Instance?.topicalsFooterButtonView.face.newIndicationImage.Active = false;
    }

    /// <param name="topical">Null leaves the button as it is.</param>
    public void SetView(TimedEventState? topical)
    {
        if (topical == null)
            return;
        face.Clear();
        var minLevel = NewTopicalsController.instance.MinTopicalLevel;
        if (ModelManager.Instance.GetUser() is not { } user)
            face.comingSoonImage.Active = true;
        else if (user.GetLevel() < minLevel)
            face.ShowLock(LobbyButtonFace.LevelText(minLevel));
        else
            ShowEvent(topical);
    }

    public void TopicalEnded()
    {
        face.Clear();
        face.comingSoonImage.Active = true;
    }

    public void Btn_TopicalsClicked()
    {
        NoteSeen();
        NewTopicalsController.instance.FooterButtonClicked();
    }

    protected override void OnStarted()
    {
        var events = NewTopicalsController.instance;
        events.OnTopicalProgressUpdated += OnProgressUpdated;
        AtEnd(() => events.OnTopicalProgressUpdated -= OnProgressUpdated);
        SetView(TimedEventState.Current);
    }

    private void OnProgressUpdated(TopicalModel? topical)
    {
        if (TimedEventState.Current is { } state)
            SetView(state);
        else if (topical != null)
            TopicalEnded();
    }

    private void ShowEvent(TimedEventState topical)
    {
        // A free chest has no target: its bar would stay empty however ready it is.
        if (topical is { Target: 0, ChestsReady: > 0 })
            face.collectImage.Active = true;
        else
            face.ShowProgress(topical.Fraction, topical.Target == 0 || topical.Fraction > 1 ? "" : topical.ProgressText);
        if (topical.EndsSoon)
            face.StartCountdown(topical.SecondsLeft, " ", TopicalEnded);
        face.ShowCount(topical.ChestsReady);
        face.newIndicationImage.Active = !PreferencesWrapper.GetBool(OpenedKey);
    }
}
