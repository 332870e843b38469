using cardGames.models;
using cardGames.models.contests;
using cardGames.views;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>Tells a player who is not in the contest yet how to enter.</summary>
[Element]
public sealed class ContestPanelIntroPageView : Component
{
    public Text m_text = null!;
    public MAvatarView m_avatar = null!;

    /// <param name="isEnteredByLoss">True if a lost match at this table counts too.</param>
    public void SetData(bool isEnteredByLoss)
    {
        m_avatar.SetAvatarModel((ModelManager.Instance.GetUser() as User)?.GetMAvatar());
        m_text.Content = isEnteredByLoss ? "play 1 game to enter" : "win 1 game to enter";
    }
}

/// <summary>Tells what a match at this table brings, and which tables bring more.</summary>
[Element]
public sealed class ContestPanelInfoPageView : Component
{
    private SubVariant table;

    public Text m_wins = null!;
    public Text m_lose = null!;
    public Text m_down_text = null!;
    public Node m_badgeItem = null!;
    public Node m_wild = null!;

    /// <summary>How often the entry counts after a lost match at this table.</summary>
    public float LoseFactor { get; private set; }

    /// <param name="tableVariant">Null keeps that of the last binding.</param>
    public void SetData(Contest contest, SubVariant? tableVariant)
    {
        table = tableVariant ?? table;
        (var win, LoseFactor) = table switch
        {
            SubVariant.C4P => (4, 2),
            SubVariant.C4P_2 => (5, 2.5f),
            _ => (contest.WinFactor, contest.LoseFactor),
        };
        m_wins.Content = Entry(win);
        m_lose.Content = Entry(LoseFactor);
        m_badgeItem.Active = table < SubVariant.C4P_2;
        m_wild.Active = table < SubVariant.C4P;
        m_down_text.Content = $"Play {(table == SubVariant.Regular ? "WILD" : "WILDER")} tables and multiply your score";
    }

    private static string Entry(float factor) => FormattableString.Invariant($"Entry <size=40>{factor}x</size>");
}

/// <summary>The paytable, filled up with empty lines to the height of the page.</summary>
public sealed class ContestPanelPaytableView : FoldingPaytable
{
    private const int LinesOfAPage = 7;

    public Template m_empty_line_template = null!;

    public void SetData(Contest contest) => Follow(contest);

    protected override void ShowLines(Contest contest)
    {
        base.ShowLines(contest);
        m_full_paytable.Vertical = Lines.Children.Count >= LinesOfAPage;
        while (Lines.Children.Count < LinesOfAPage)
            m_empty_line_template.Open(Lines);
    }
}

/// <summary>The three who lead.</summary>
[Element]
public sealed class ContestPanelTop3PageView : Component
{
    public ContestPanelPlayerTopRowView[] player_place = null!;

    /// <summary>The buttons for a player among the three, whose first page this is.</summary>
    public Node m_player_in_top3 = null!;

    /// <summary>The way back to the player's own rank.</summary>
    public Node m_player_isnt_in_top3 = null!;

    public void SetData(Contest contest, ActiveContest active)
    {
        m_player_in_top3.Active = active.Current_playar_in_contest is { Rank: < 4 };
        m_player_isnt_in_top3.Active = !m_player_in_top3.Active;
        var leaders = contest.Contest_players_mini_leaderboard_top3;
        foreach (var (place, row) in player_place.Index())
        {
            row.Node.Active = place < leaders.Count;
            if (row.Node.Active)
                row.SetData(leaders[place]);
        }
    }
}

/// <summary>The tab that stays at the table's edge while the panel is away. It carries the player's rank once he has one.</summary>
[Element]
public sealed class ContestPanelOpenButtonView : Component
{
    private const double FadeSeconds = .4;

    public Node m_contest_logo = null!;
    public Node m_rank_bg = null!;
    public Text m_rank = null!;

    public void SetData(Contest contest)
    {
        var me = contest.Contest_players_mini_leaderboard_rank.Find(player => player.IsMe);
        m_contest_logo.Active = me == null;
        m_rank_bg.Active = me != null;
        m_rank.Content = $"{me?.Rank}";
    }

    public void FadeInButton()
    {
        var group = Node.GetOrAdd<Group>();
        if (Node.Active && group.Opacity >= 1)
            return;
        Node.Active = true;
        group.Opacity = 0;
        group.FadeTo(1, FadeSeconds);
    }
}
