using cardGames;
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.ims.views;
using Engine;
using Gallery;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;
using rummy.views.overlays;
using rummy.views.popups;

namespace Benchmarks;

/// <summary>
/// Answers each request after 0.3 to 3 s, with a content host that is slow, silent or damaged in turn. Watches what opens meanwhile: over a search
/// or a match only what belongs there, and a first-time overlay counts as seen only if it was on the screen.
/// </summary>
internal sealed class SlowServer(TestWorld world, Random random)
{
    private const double ShortestAnswer = .3;
    private const double LongestAnswer = 3;
    private const double LateFile = 6;

    /// <summary>Steps and frames don't end exactly with a second.</summary>
    private const double Tolerance = 2 * WatchedPlayer.Step;

    /// <summary>What belongs to a search or a match: its own news, what the player opens there himself, and how his purchase has ended.</summary>
    private static readonly Type[] belonging =
    [
        typeof(SearchingForPlayerPopup), typeof(LoadingAssetPopup),
        typeof(OverlayEndRound), typeof(CollectibleDeckOverlay), typeof(QuestBoostRewardOverlay), typeof(QuestBoostRewardOverlayTessora),
        typeof(GameRulesPopup), typeof(HowToPlayPopup), typeof(RummySettingsPopup), typeof(C4PQuitPopup), typeof(KavrelsQuitPopup), typeof(QuitBriskoGamePopup),
        typeof(RummyPlayerProfilePopup), typeof(CardDeckSelectionPopup), typeof(PurchasePopup), typeof(PurchaseFailedPopup), typeof(IMSMGAPPopup),
    ];

    /// <summary>The same for messages, whose class says nothing: the beginnings of their texts.</summary>
    private static readonly string[] belongingMessages = ["Invalid Meld"];

    private static readonly Dictionary<string, Type> firstTimeOverlays = new()
    {
        ["DailyMission_FTUE_Shown"] = typeof(DailyMissionLobbyFTUE_Overlay),
        ["Topical_FTUE_Shown"] = typeof(TopicalLobyFTUEOverlay),
        ["MiniGame_FTUE_Shown"] = typeof(MiniGameLobbyFTUE_Overlay),
    };

    private readonly Dictionary<Type, double> secondsSeen = [];
    private readonly HashSet<string> owed = [];
    private readonly HashSet<Type> shown = [];
    private HashSet<Component> open = [];
    private PopupBase? latestPopup;
    private string hostIs = "";
    private bool mustForget;
    private int? player;

    /// <summary>A search that has been cancelled is over, although its popup is still closing.</summary>
    private bool wasSearching;

    /// <summary>How often a first-time overlay has come on the screen.</summary>
    public int Overlays { get; private set; }

    /// <summary>The first-time overlays that have been marked as seen.</summary>
    public int Explained { get; private set; }

    /// <summary>How often a search has begun.</summary>
    public int Searches { get; private set; }

    /// <summary>Each day the player is to be told everything again.</summary>
    public void BeginDay(int day)
    {
        hostIs = (day % 3) switch
        {
            1 => "slow",
            2 => "silent",
            _ => "damaged",
        };
        mustForget = true;
    }

    /// <summary>To be called in each step of the player's game.</summary>
    public List<string> Look()
    {
        var wrong = new List<string>();
        if (random.NextDouble() < WatchedPlayer.Step)
            BeSlow();
        if (mustForget && PopupTiming.Instance.IsLobbyAtRest && ModelManager.IsUserIDSet())
        {
            mustForget = false;
            secondsSeen.Clear();
            firstTimeOverlays.Keys.Each(flag => ServerPlayerStateController.Instance.Set(flag, 0));
        }
        var popup = PopupManager.Instance.GetOpenPopup;
        var overlays = OverlaysManager.Instance.m_layer.Node.Children.Where(node => node.IsActive).Select(node => node.Get<OverlayBase>()).OfType<OverlayBase>().ToList();
        var opened = new HashSet<Component>(overlays);
        if (popup != null)
            opened.Add(popup);
        var place = wasSearching ? "a search" : IsInMatch ? "a match" : null;
        foreach (var fresh in opened.Except(open))
        {
            if (fresh is SearchingForPlayerPopup)
                Searches++;
            if (place != null && !Belongs(fresh))
                wrong.Add($"{fresh.GetType().Name} ({(fresh as MessagePopup)?.Message ?? fresh.Node.Name}) has opened over {place}, while the content host was {hostIs}.");
        }
        open = opened;
        latestPopup = popup ?? latestPopup;
        wasSearching = popup is SearchingForPlayerPopup { IsClosing: false };
        // Each look at a flag is written to the log.
        if (!LobbyController.Instance.IsLobbyScene)
            return wrong;
        // A sign-in leads to another player, who has seen other things.
        if (player != ModelManager.Instance.GetUser()?.GetID())
        {
            player = ModelManager.Instance.GetUser()?.GetID();
            owed.Clear();
            secondsSeen.Clear();
        }
        foreach (var (flag, kind) in firstTimeOverlays)
        {
            var isSeen = popup == null && overlays.Exists(overlay => overlay.GetType() == kind && overlay is FooterButtonOverlay { m_mask.IsActive: true });
            if (!isSeen)
                shown.Remove(kind);
            else if (shown.Add(kind))
                Overlays++;
            if (isSeen && !AsyncSceneLoader.Instance.IsLoading)
                secondsSeen[kind] = secondsSeen.GetValueOrDefault(kind) + WatchedPlayer.Step;
            var value = ServerPlayerStateController.Instance.GetInt(flag, -1);
            if (value == 0)
                owed.Add(flag);
            if (value == 1 && owed.Remove(flag))
            {
                Explained++;
                if (secondsSeen.GetValueOrDefault(kind) < PopupTiming.SecondsToBeSeen - Tolerance)
                    wrong.Add($"{kind.Name} counts as seen after {secondsSeen.GetValueOrDefault(kind):0.00} s.");
            }
        }
        return wrong;
    }

    private bool Belongs(Component opened) => opened switch
    {
        // Such as the report of a lost connection.
        PopupBase { Depth: Depths.Notice } => true,
        MessagePopup popup => belongingMessages.Any(popup.Message.StartsWith),
        QuestionPopup => opened.Node.Name == "QuitQuestionPopup",
        // A purchase at the table may complete a mission.
        AdHocMissionClaimPopup => latestPopup is PurchasePopup or AdHocMissionClaimPopup,
        _ => belonging.Contains(opened.GetType()),
    };

    /// <summary>From the deal to the end of the last round.</summary>
    private static bool IsInMatch => !LobbyController.Instance.IsLobbyScene && GameController.Instance is { GameEnded: false, currentTable.State: < RummyGameState.EndGame };

    private void BeSlow()
    {
        world.Faults.Clear();
        world.Faults.Add(Fault.Delay(Target.Command(), ShortestAnswer + random.NextDouble() * (LongestAnswer - ShortestAnswer)));
        world.Faults.Add(hostIs switch
        {
            "slow" => Fault.Delay(Target.Content(), LateFile),
            "silent" => Fault.Silence(Target.Content()),
            _ => Fault.Damage(Target.Content()),
        });
    }
}
