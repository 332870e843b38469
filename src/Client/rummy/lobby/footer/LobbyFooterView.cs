/*
 * Decides which feature buttons the lobby's bar shows and how wide the bar is. RefreshAllButtons
 * first switches the holders by the player's level, then lets the features set their locks and
 * counts or hide themselves, and last centres the album and sets the width from what is still
 * shown. Events from the controllers later update single buttons; the width is right only once
 * SetFooterWidth has run after a holder's Active changed. OnCreated notes the album's place and
 * listens for albums, OnStarted attaches the other listeners, and AtEnd takes them off again.
 */
using cardGames;
using cardGames.quests;
using cardGames.quests.models;
using cardGames.topicals.models;
using common;
using common.controllers;
using common.ims;
using common.ims.model;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The features' buttons in the middle of the lobby's bar. It decides which are shown, and fills them from the models.</summary>
[Element]
public sealed partial class LobbyFooterView : Component
{
    private const string ChallengeLocation = "F2";
    private const int LowestLevelOfChallengeReports = 20;
    private const int ButtonsAlwaysShown = 3;

    public Node allButtonsHolder = null!;

    /// <summary>The width that each shown button adds to <see cref="allButtonsHolder"/>.</summary>
    public float buttonStep;

    public LobbyButtonFace missions = null!;
    public LobbyButtonFace contests = null!;
    public LobbyButtonFace challenge = null!;
    public Node topicalQuestHolder = null!;
    public QuestsFooterButtonView questsFooterButtonView = null!;
    public TopicalsFooterButtonView topicalsFooterButtonView = null!;
    public Node gamePass = null!;
    public Node m_sendLogBtn = null!;

    /// <param name="Holder">Null for a feature that shares the button of another one.</param>
    private sealed record FooterButton(string ButtonName, int MinLvl, Node? Holder);

    /// <summary>Null while the lobby scene is not loaded.</summary>
    public static LobbyFooterView? Instance => Singles.Find<LobbyFooterView>();

    public Node MissionsHolder => missions.Node;
    public Node TopicalQuestHolder => topicalQuestHolder;
    public Node ContestHolder => contests.Node;
    public Node ChallengeHolder => challenge.Node;
    public Node GamePass => gamePass;

    private static RummyModelManager Store => RummyModelManager.Instance;
    private static RummyPopupManager Popups => RummyPopupManager.Instance;
    private static LocalDataController Settings => LocalDataController.instance;
    /// <summary>
    /// Without a user this is 0, so a limit above 0 counts as not reached.
    /// </summary>
    private static int Level => Store.GetUser()?.GetLevel() ?? 0;
    private static int MinChallengeLevel => Settings.GetSettingAsInt("MinChallengeLevel", 15);
    private static IMSInteractionZone? ChallengeZone => IMSController.Instance.BannersByLocations.GetValueOrDefault(ChallengeLocation)?.FirstOrDefault();

    public void RefreshAllButtons()
    {
        // Has to run first: it switches holders on by level alone, and the steps after it may
        // switch them off, for example when no contest is running. In the reverse order it would
        // bring such buttons back.
        setActivationStateForAllFooterButtons();
        HandleContestButton();
        // The quests' own event comes only with new data, but the locks also change with the player and his level.
        questsFooterButtonView.SetView(Store.GetQuestsList());
        topicalsFooterButtonView.SetView(TimedEventState.Current);
        SetQuestOrTopicalButton();
        InitMiniGameButton();
        DailyMissionButton_SetView();
        MiniGameButtonUpdate();
        ChallengeButtonState();
        SetAlbumSiblingIndex();
        SetFooterWidth();
    }

    public void SetQuestOrTopicalButton()
    {
        var quests = QuestsController.Instance;
        // A running event wins the shared place over the quest. With no event and a level below
        // that of the second quests, the holder keeps its present state, so a locked quest button
        // can stay visible.
        var showsEvent = NewTopicalsController.instance.IsActive;
        questsFooterButtonView.Node.Active = !showsEvent;
        topicalsFooterButtonView.Node.Active = showsEvent;
        if (showsEvent)
            topicalQuestHolder.Active = true;
        // A place that is empty only until the quests have come would let all the others step aside and back.
        else if (Level >= quests.MinSecondQuestsLevel && !quests.IsAwaitingList)
            topicalQuestHolder.Active = quests.GetActiveQuest() != null && quests.IsQuestImsDataValid();
        SetFooterWidth();
        SetAlbumSiblingIndex();
    }

    /// <summary>A single button gets the room of two.</summary>
    public void SetFooterWidth()
    {
        // With a buttonStep of 100, five shown buttons give a width of 500 and one gives 200. With
        // none shown the last width stays.
        var shown = allButtonsHolder.Children.Count(holder => holder.Active);
        if (shown > 0)
            allButtonsHolder.Width = Math.Max(2, shown) * buttonStep;
    }

    public void HideContestLocked() => contests.ShowLock(null);

    public void HideContestsClaim() => contests.ShowCount(0);

    public void Btn_Contest() => Popups.ShowContestsPopup();

    public void Btn_ChallengeTableAction()
    {
        if (Level < MinChallengeLevel)
        {
            Popups.ShowContentLocked(MinChallengeLevel);
            return;
        }
        // No banner at this location means there is nothing to carry out, so the click ends here.
        // With the default limit, levels 15 to 19 run the action without an analytics event; from
        // 20 on it is logged.
        if (ChallengeZone is not { } zone)
            return;
        IMSController.Instance.ExecuteAction(zone);
        if (Level >= LowestLevelOfChallengeReports)
            TrackingManager.Instance.LogAnalyticsEvent("FooterBtn_F2", new Dictionary<string, string> { ["type"] = "Shown" });
    }

    public void SendLog() => Singles.Get<CardGamesLoggerController>().SendLogButtonClick();

    protected override void OnCreated()
    {
        Singles.Newest(this);
        // Read before anything moves the album, as SetAlbumSiblingIndex goes back to this place at
        // each run. Read after a move, it would no longer be the template's place.
        firstAlbumPlace = AlbumsHolder.Index;
        ListenToAlbums();
    }

    protected override void OnEnabled() => HandleAlbumState();

    protected override void OnStarted()
    {
        // The locals are kept for the closure below, so each handler is taken off the very object
        // it was put on, whatever Instance returns by then.
        var lobby = LobbyController.Instance;
        var prizes = ContestsController.Instance;
        var events = NewTopicalsController.instance;
        var quests = QuestsController.Instance;
        lobby.OnLogin += OnLogin;
        lobby.OnOpponentFoundHideParticles += LowerParticlesSortingLayers;
        prizes.On_ClaimDataAvailble += NewContestClaimDataArrived;
        prizes.On_NoContestClaimData += HideContestsClaim;
        events.OnTopicalsDataReceived += OnTopicalsDataReceived;
        quests.OnQuestsDataReceived += OnQuestsDataReceived;
        AtEnd(() =>
        {
            lobby.OnLogin -= OnLogin;
            lobby.OnOpponentFoundHideParticles -= LowerParticlesSortingLayers;
            prizes.On_ClaimDataAvailble -= NewContestClaimDataArrived;
            prizes.On_NoContestClaimData -= HideContestsClaim;
            events.OnTopicalsDataReceived -= OnTopicalsDataReceived;
            quests.OnQuestsDataReceived -= OnQuestsDataReceived;
        });
        FixSendLogsButton();
        CollectibleButtonSetView();
        Run(CountPacksNowAndThen());
        ListenToMiniGame();
    }

    private void OnLogin()
    {
        FixSendLogsButton();
        RefreshCollectibleButtonActivations();
        InitMiniGameButton();
    }

    private void OnTopicalsDataReceived(TopicalModel? topical) => SetQuestOrTopicalButton();

    private void OnQuestsDataReceived(QuestsList? list) => SetQuestOrTopicalButton();

    private void FixSendLogsButton() => m_sendLogBtn.Active = SupportTools.MaySendLog;

    private void LowerParticlesSortingLayers() => ViewUtils.LowerParticles(Node);

    /// <summary>Shows the first three buttons, all that the player has reached, and the next one as a teaser.</summary>
    private void setActivationStateForAllFooterButtons()
    {
        // These defaults only decide the order. Each feature's lock reads the same key with a default of its own.
        FooterButton[] buttons =
        [
            new("Topical", Settings.GetSettingAsInt("MinTopicalLevel", 17), null),
            new("DailyMission", Settings.GetSettingAsInt("MinDailyMissionsLevel", 3), MissionsHolder),
            new("1st Quest", Settings.GetSettingAsInt("MinQuestsLevel", 8), topicalQuestHolder),
            new("Contests", Settings.GetSettingAsInt("MinContestsLevel", 10), ContestHolder),
            new("Collectibles", Settings.GetSettingAsInt("MinCollectiblesLevel", 13), AlbumsHolder),
            new("Challenge", MinChallengeLevel, ChallengeHolder),
            new("MiniGame", Settings.GetSettingAsInt("MiniGameMinLevel", 16), MiniGameHolder),
            new("2nd Quest", Settings.GetSettingAsInt("MinSecondQuestsLevel", 17), null),
        ];
        gamePass.Active = false;
        // With the default limits the order is 3, 8, 10, 13, 15, 16, 17, 17. At level 12 the first
        // three are shown, the fourth (13) still is, and being out of reach it turns isShown off
        // for the rest. At level 1 the third button does so already, which leaves three.
        var isShown = true;
        foreach (var (position, button) in buttons.OrderBy(button => button.MinLvl).Index())
        {
            // An entry without a holder switches nothing, but still takes a position and can be
            // the teaser: at level 16 the first entry of 17 ends the row.
            button.Holder?.Active = isShown;
            if (position >= ButtonsAlwaysShown - 1 && Level < button.MinLvl)
                isShown = false;
        }
    }

    private void HandleContestButton()
    {
        var minLevel = ContestsController.Instance.Min_contests_level;
        // A locked button stays as the level rule left it, so it can serve as the teaser; only a
        // reached one is hidden for want of ongoing contests.
        if (Level < minLevel)
        {
            contests.ShowLock(LobbyButtonFace.LevelText(minLevel));
            HideContestsClaim();
            return;
        }
        HideContestLocked();
        ContestHolder.Active = Store.ContestsLists.OngoingContests.Count > 0;
        // Each visit of the lobby has a new footer, which has missed the controller's event.
        NewContestClaimDataArrived();
    }

    private void NewContestClaimDataArrived()
    {
        // The claim event can come while the button is locked, and the count must not appear
        // beside the lock.
        if (Level >= ContestsController.Instance.Min_contests_level)
            contests.ShowCount(ContestsController.Instance.ContestsToClaim.Count);
    }

    private void ChallengeButtonState()
    {
        var isLocked = Level < MinChallengeLevel;
        challenge.ShowLock(isLocked ? LobbyButtonFace.LevelText(MinChallengeLevel) : null);
        // This only hides. The holder comes back through setActivationStateForAllFooterButtons at
        // a later full refresh, if the level allows it. A locked button stays even without a
        // banner.
        if (!isLocked && ChallengeZone == null)
            ChallengeHolder.Active = false;
    }
}
