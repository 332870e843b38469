/*
 * Fills the statistics, level and flag of the profile popup. LoadStats shows what the user's model
 * already holds, then asks for the player's figures each time, but for an opponent's only if he
 * has none yet. Both answers end in FillUserStats, which stores the result in the user and
 * redraws, so Init must have set user and isPlayer first.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames;
using cardGames.models;
using common;
using common.comm;
using common.utils;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views.popups;

// The player's statistics come from the web API, an opponent's from the game server.
public partial class RummyPlayerProfilePopup
{
    public StatsLoader statsLoader = null!;
    public Node loader = null!;
    public Text m_level = null!;
    public ProgressBar m_experience = null!;

    private void LoadStats(User shown)
    {
        statsLoader.Node.Active = false;
        loader.Active = true;
        if (shown.Stats is RummyUserStats known)
            ShowStats(known);

        // The player's own figures are asked for even if some are known, because he may have played since.
        if (isPlayer)
        {
            RummyCommManager.Instance.RequestUserStats((success, stats) => FillUserStats(success ? stats as RummyUserStats : null), shown.GetID());
        }
        else if (shown.Stats == null)
        {
            // The event belongs to the type and would keep a closed popup reachable, so the
            // handler goes at the first answer and again at the popup's end. Removing it twice
            // does no harm.
            GetOpponentStatsCommand.OnStatsDataArrived += OnStatsDataArrived;
            AtEnd(() => GetOpponentStatsCommand.OnStatsDataArrived -= OnStatsDataArrived);
            GameServerManager.Instance.Send(CommandsBuilder.Instance.BuildGetOppoStats(Store.GetTable()?.Game_id ?? Store.LastGameID ?? "", shown.GetID()));
        }
    }

    private void OnStatsDataArrived(int status, int level, long xp, long xpThreshold, long coinBalance, string? statistics)
    {
        GetOpponentStatsCommand.OnStatsDataArrived -= OnStatsDataArrived;
        // Level 0 counts as a failure too: status 0 with level 0 gives null, and FillUserStats
        // then stops before it draws anything.
        var stats = status == 0 && level != 0 ? ReadStats(statistics) : null;
        stats?.SetLevel(level, xp, xpThreshold);
        loader.Active = false;
        FillUserStats(stats);
    }

    private static RummyUserStats? ReadStats(string? statistics)
    {
        try
        {
            var json = string.IsNullOrEmpty(statistics) ? null : JsonNode.Parse(FormatUtils.ConvertJSONChars(statistics));
            return Answers.TryRead(success: true, () => UserStatsController.Instance.ParseUserStats(json), out var stats) ? stats as RummyUserStats : null;
        }
        catch (JsonException e)
        {
            LoggerController.Error($"The opponent's statistics '{statistics}' are no JSON and are not shown. {e.Message}");
            return null;
        }
    }

    /// <param name="stats">Null after a failure.</param>
    private void FillUserStats(RummyUserStats? stats)
    {
        // The answer may come after the popup has closed.
        if (!this.IsAlive() || IsClosing || user == null)
            return;
        user.Stats = stats;
        if (stats == null)
            return;
        // ShowLevel reads the level from the user, so it is copied there before the drawing.
        if (stats.HasLevel)
            user.SetLevel(stats.Level, stats.XP_Threshold, stats.XP, updateView: true);
        ShowStats(stats);
        ShowLevel(user);
    }

    private void ShowStats(RummyUserStats stats)
    {
        statsLoader.FillStats(stats);
        loader.Active = false;
        ShowFlag(stats.Country);
    }

    private void ShowLevel(User shown)
    {
        m_level.Content = $"LVL {shown.GetLevel()}";
        m_experience.Node.Active = shown.GetLevelTotalXP() > 0 && (isPlayer || shown.Stats != null);
        // With 30 of 120 points the bar stands at 0.25. The cast keeps the fraction, and the 1
        // prevents a division by a total of zero.
        m_experience.Amount = (float)shown.GetXPInLevel() / Math.Max(1, shown.GetLevelTotalXP());
    }
}
