using cardGames.models;
using cardGames.models.contests;
using common;
using common.ims;
using common.ims.views;
using common.utils;
using Engine;
using rummy.views.popups;

namespace cardGames.views.popups;

/// <summary>A message that advertises the contest with the highest prize pool.</summary>
public sealed class IMSBestPrizeContestPopup : IMSPopup
{
    /// <summary>Warns if no contest runs: a message about contests closes then.</summary>
    internal static bool HasNoContest()
    {
        if (ModelManager.Instance.ContestsLists.OngoingContests.Count > 0)
            return false;
        LoggerController.Warning(" no contest for banner ");
        return true;
    }

    protected override void InstantiateTemplate()
    {
        if (HasNoContest())
        {
            InvokingUtils.InvokeNextFrame(Leave, this);
            return;
        }
        base.InstantiateTemplate();
        MessageClick.OnClick(Node.Find("actionBtn"), () => IMSController.Instance.ExecuteAction(Zone));
        var advert = m_templateInstance!.Add<AdvertisedContest>(advert => advert.TimerPrefix = "Ends in ");
        advert.Follow(() => advert.Show(advert.Richest));
    }
}

/// <summary>A message with the leaders of the richest contest, the player's own place in it, and tables that count for it.</summary>
public sealed class IMSContestLeaderBoardPopup : RummyIMSOpenTablePopup
{
    private AdvertisedContest advert = null!;
    private LeaderBoardPanel? panel;

    /// <summary>The contest whose leaderboard was asked for last.</summary>
    private Contest? awaited;

    public Template m_avatar_template = null!;
    public Template m_panel_template = null!;

    protected override void InstantiateTemplate()
    {
        if (IMSBestPrizeContestPopup.HasNoContest())
        {
            InvokingUtils.InvokeNextFrame(Leave, this);
            return;
        }
        base.InstantiateTemplate();
        References();
        advert = m_templateInstance!.Add<AdvertisedContest>(advert => advert.EndedTimerText = "Calculating results");
        advert.Follow(OnHighestContestChanged);
    }

    private void References()
    {
        MessageClick.OnClick(Node.Find("actionBtn"), () => IMSController.Instance.ExecuteAction(Zone));
        if (Node.Find("Avatar Placeholder") is { } portrait)
            m_avatar_template.Open<MAvatarView>(portrait).SetAvatarModel((m_user as User)?.GetMAvatar());
        if (Node.Find("Leaderboard Placeholder") is { } place)
            panel = m_panel_template.Open<LeaderBoardPanel>(place);
    }

    /// <summary>A new list holds new records without players, so the leaderboard is fetched before anything changes.</summary>
    private void OnHighestContestChanged()
    {
        var contest = awaited = advert.Richest;
        if (contest == null)
        {
            advert.Show(null);
            return;
        }
        ContestsController.Instance.ShowIMSContestLeaderboardTemplate(contest, () =>
        {
            if (this.IsAlive() && contest == awaited)
                InitContestRelatedData(contest);
        });
    }

    private void InitContestRelatedData(Contest contest)
    {
        panel?.SetView(contest);
        var me = contest.Contest_players?.Find(player => player.IsMe);
        Node.Find("PlayToJoinText")?.Active = me == null;
        Node.Find("PlayerRank").Write(me == null ? "--" : $"{me.Rank}");
        Node.Find("PlayerScore").Write(FormatUtils.FormatBalance(me?.Points ?? 0));
        advert.Show(contest);
    }
}

/// <summary>The first rows of a leaderboard, in a message.</summary>
[Element]
public sealed class LeaderBoardPanel : Component
{
    private const double FadeSeconds = .75;

    public ContestRowLeaderboardView[] m_rows = null!;

    public void SetView(Contest contest)
    {
        var players = contest.Contest_players ?? [];
        foreach (var (index, row) in m_rows.Index())
        {
            row.Node.Active = index < players.Count;
            if (row.Node.Active)
                row.SetData(contest, players[index]);
        }
        var group = Node.GetOrAdd<Group>();
        group.Opacity = 0;
        group.FadeTo(1, FadeSeconds);
    }
}
