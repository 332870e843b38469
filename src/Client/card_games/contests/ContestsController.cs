using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.models.contests;
using cardGames.views.popups;
using common;
using Engine;
using static cardGames.models.contests.Contest;

namespace cardGames;

/// <summary>Keeps the contests up to date, fetches their paytables and leaderboards, and claims their prizes.</summary>
public partial class ContestsController : Component
{
    /// <summary>The seconds for which a fetched leaderboard stays fresh.</summary>
    public const int LEADERBOARD_REFRESH_INTERVAL = 30;

    private readonly Dictionary<int, double> m_time_of_last_pulling_per_contest = [];

    public static ContestsController Instance => Singles.Get<ContestsController>();

    /// <summary>Contests begin at this level.</summary>
    public int Min_contests_level => LocalDataController.instance.GetSettingAsInt("MinContestsLevel", 10);

    /// <summary>The contests that developers see in place of the server's.</summary>
    public JsonNode m_full_contests_data => ContestSamples.Lists;

    /// <summary>The start data that developers see in place of the server's.</summary>
    public string FakeStartGameData => ContestSamples.StartOfGame.ToJsonString();

    protected static ContestsList Lists => ModelManager.Instance.ContestsLists;

    private static CardGamesCommManager Server => CardGamesCommManager.Instance;

    public List<Contest> GetContestListByStatus(ContestStatus status) => status switch
    {
        ContestStatus.Completed => Lists.CompletedContests,
        ContestStatus.Ongoing => Lists.OngoingContests,
        ContestStatus.Future => Lists.FutureContests,
        _ => [],
    };

    public bool UserOverContestMinLevel() => ModelManager.Instance.GetUser()?.GetLevel() >= Min_contests_level;

    public virtual List<Contest> GetOnGoingContestsInRange(int minBuyIn, int maxBuyIn) =>
        Lists.OngoingContests.FindAll(contest => contest.TableFilterData is { } tables && tables.MaxBuyIn >= minBuyIn && tables.MinBuyIn <= maxBuyIn);

    /// <summary>The lobby's way to the contests. A prize that waits comes before the list.</summary>
    public virtual void ShowContestsPopup()
    {
        var popups = CardGamesPopupManager.Instance;
        if (!UserOverContestMinLevel())
            popups.ShowMessagePopup($"CONTENT LOCKED\nThis feature will unlock\nas soon as you reach Level {Min_contests_level}!", AddMode.ShowAndRemove);
        else if (ContestsToClaim.Count > 0)
            popups.ShowContestsWinPopup(ContestsToClaim, AddMode.DontShowIfPopupShown, popupClosedDelegate: null);
        else
            popups.ShowContestsPopup(AddMode.ShowAndRemove, close_delegate: null);
    }

    /// <summary>Turns the open contests popup to a leaderboard, which is fetched unless it is fresh.</summary>
    public void ShowContestLeaderboardPopup(Contest? contest)
    {
        if (contest == null)
            return;
        var isFresh = m_time_of_last_pulling_per_contest.TryGetValue(contest.Id, out var pulled) && Host.Time.Real - pulled <= LEADERBOARD_REFRESH_INTERVAL;
        if (contest.Contest_players == null || !isFresh)
        {
            contest.Contest_players = null;
            m_time_of_last_pulling_per_contest[contest.Id] = Host.Time.Real;
            Server.GetContestsLeaderboard(contest.Id, GetContestLeaderboardComplete);
        }
        ContestsPopupView.Instance?.SetPageToShow(ContestsPopupView.ShowPage.Leaderboard, contest);
    }

    /// <param name="done">Runs after a failure too.</param>
    public void ShowIMSContestLeaderboardTemplate(Contest contest, Action done) => Server.GetContestsLeaderboard(contest.Id, (success, id, players) =>
    {
        GetContestLeaderboardComplete(success, id, players);
        done();
    });

    public void GetContestLeaderboardComplete(bool success, int contestId, List<ContestPlayer> players)
    {
        if (!success || Lists.GetContestByID(contestId) is not { } contest)
            return;
        var active = Lists.GetActiveContest(contestId);
        active.Full_player_ids_snapshot = SetPlayersRanksMovement(active.Full_player_ids_snapshot, players, newIsUp: true);
        contest.Contest_players = players;
    }

    /// <summary>Marks who has moved since the snapshot of ranks by player. Against an empty one nobody has.</summary>
    /// <returns>The snapshot for the next time.</returns>
    public static Dictionary<int, int> SetPlayersRanksMovement(Dictionary<int, int>? snapshot, List<ContestPlayer> players, bool newIsUp)
    {
        var ranks = new Dictionary<int, int>();
        foreach (var player in players)
        {
            ranks[player.Id] = player.Rank;
            if (snapshot is not { Count: > 0 })
                continue;
            var isKnown = snapshot.TryGetValue(player.Id, out var before);
            if (isKnown && before < player.Rank)
                player.Rank_movement = ContestPlayer.RankMovement.Down;
            else if (isKnown ? before > player.Rank : newIsUp)
                player.Rank_movement = ContestPlayer.RankMovement.Up;
        }
        return ranks;
    }

    protected override void OnCreated() => Singles.Newest(this);

    private static void Log(string text) => LoggerController.Write(text, LoggerController.Module.Contest);
}
