using System.Collections;
using cardGames.models;
using cardGames.quests;
using cardGames.topicals.models;
using common;
using common.models;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.views;

namespace cardGames;

/// <summary>
/// Runs the timed event whose keys open chests: opens its popup, claims its prizes and loads its art. The event itself is
/// <see cref="ModelManager.ActiveTopical"/>.
/// </summary>
public partial class TopicalsController : Component
{
    private const string FirstRunKey = "FirstTopicaRun";
    private const string OpenedEventKey = "topical_id";
    private const string FirstTimeFlag = "Topical_FTUE_Shown";

    /// <summary>Pictures in place of the popup's own.</summary>
    public string? PopupBG;
    public string? PopupHeader;
    public TopicalSprites m_topicalSprites = new();
    public string m_topicalIconSmallDefult = "event-key";
    public string m_topicalIconLargeDefult = "event-key";

    /// <summary>False from a claim until the clip that collects its prize has ended. Nothing else can be claimed meanwhile.</summary>
    public bool isCollectAnimationOver = true;

    public static TopicalsController Instance => Singles.Get<TopicalsController>();

    /// <summary>True once there is a controller, even if there is no event.</summary>
    public static bool IsAlive => Singles.Find<TopicalsController>() != null;

    public int MinTopicalsLevel { get; set; } = 15;

    /// <summary>The points that the running match has brought.</summary>
    public List<TopicalAward> TopicalInGameAwardsList { get; } = [];

    public int TopicalAwardSum { get; private set; }

    /// <summary>False from the opening of a chest until the player has seen the next one.</summary>
    public bool UserSawCurrentChestInPopup { get; set; } = true;

    /// <summary>The latest award for kavrels. Only the match's end shows it.</summary>
    public TopicalAward? kavrelsTopicalAward { get; private set; }

    public virtual Topical? GetActiveTopical() => Singles.Find<ModelManager>()?.ActiveTopical;

    /// <summary>A quest hides the event.</summary>
    public bool TopicalActive() => ModelManager.Instance.GetUser() is { } user && QuestsController.Instance.GetActiveQuest() == null
        && user.GetLevel() >= MinTopicalsLevel && GetActiveTopical() != null;

    public string GetActiveTopicalIcon_Small() => m_topicalSprites.SmallTopicalIcon ?? m_topicalIconSmallDefult;

    public string GetActiveTopicalIcon_Large() => m_topicalSprites.LargeTopicalIcon ?? m_topicalIconLargeDefult;

    /// <summary>True until the player has opened the event's popup.</summary>
    public bool CheckIfTopicalIsNew(Topical topical) => !Host.Preferences.Has(OpenedEventKey) || Host.Preferences.GetInt(OpenedEventKey) != topical.TopicalId;

    public void FirstTimeTopicalClicked(Topical? topical)
    {
        if (topical != null)
            Host.Preferences.SetInt(OpenedEventKey, topical.TopicalId);
    }

    public void SetActiveTopicalProgress(int topicalId, string progress) => Host.Preferences.SetText("TopicalProgress_" + topicalId, progress);

    public string GetActiveTopicalProgress(int topicalId) => Host.Preferences.GetText("TopicalProgress_" + topicalId);

    public void FooterButtonClicked()
    {
        var popups = PopupManager.Instance;
        if (ModelManager.Instance.GetUser()!.GetLevel() < MinTopicalsLevel)
            popups.ShowMessagePopup($"CONTENT LOCKED\nThis feature will unlock\nas soon as you reach Level {MinTopicalsLevel}!", AddMode.ShowAndRemove);
        else if (GetActiveTopical() != null)
            OpenTopicalPopup(AddMode.ShowAndRemove);
        else
            popups.ShowMessagePopup("Stay tuned, a new event is coming soon!", AddMode.ShowAndRemove);
    }

    public void OpenTopicalPopup(AddMode addMode)
    {
        if (GetActiveTopical() != null)
            CardGamesPopupManager.Instance.ShowTopicalPopup(addMode, popup: null);
    }

    /// <summary>Takes in a point award of the running match.</summary>
    public void InGameEventCompleted(TopicalAward award, int currentGameTotalTopicalReward)
    {
        if (award.AwardedTopicalPoints != -1)
        {
            TopicalInGameAwardsList.Add(award);
            TopicalAwardSum = currentGameTotalTopicalReward;
            LoggerController.Write($"{currentGameTotalTopicalReward} Total topical items awarded in current game");
            GetActiveTopical()?.TopicalPoints = award.TopicalPointsBalance;
        }
        if (RummyTopicalsController.IsStartsEvent(award.GameEventId))
            kavrelsTopicalAward = award;
        else
            (TableBannerView.Instance?.InGamePanel as IGameTopicalPanelView)?.AddTopicalPoints(award);
    }

    /// <summary>Takes in keys that were won as goods.</summary>
    public void ClaimTopicalItems(IEnumerable<TopicalItem> items)
    {
        foreach (var item in items)
        {
            if (GetActiveTopical() is { } topical && topical.TopicalId == item.ID)
                topical.TopicalPoints = item.Amount;
            else
                LoggerController.Warning("Topical items was rewarded, but with a wrong ID. \nItems were not collected");
        }
    }

    /// <summary>A routine that takes the event away when its time is up.</summary>
    public IEnumerator TopicalExpired(Topical topical)
    {
        var seconds = DateUtils.TotalSeconds(topical.EndDate);
        if (seconds <= 0)
            yield break;
        yield return Wait.Seconds(seconds, Clock.Wall);
        // By then another player may have logged in.
        if (GetActiveTopical() == topical)
            ModelManager.Instance.ActiveTopical = null;
    }

    /// <summary>Follows every login.</summary>
    public void SetUserData()
    {
        MinTopicalsLevel = LocalDataController.instance.GetSettingAsInt("MinTopicalLevel", 15);
        if (Host.Preferences.Has(FirstRunKey))
            return;
        Host.Preferences.SetInt(FirstRunKey, 1);
        var flags = ServerPlayerStateController.Instance;
        if (flags.GetInt(FirstTimeFlag, -1) == -1)
            flags.Set(FirstTimeFlag, 0);
    }

    protected override void OnCreated() => Singles.Newest(this);

    protected override void OnStarted()
    {
        var lobby = LobbyController.Instance;
        lobby.OnLogin += SetUserData;
        AtEnd(() => lobby.OnLogin -= SetUserData);
    }
}
