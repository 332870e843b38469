/*
 * Writes a player's figures into the profile's text fields and then makes the block visible. The
 * two percentages share a large and a small field, and the running app decides how they are
 * worded.
 */
using common;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The block of figures in a profile.</summary>
[Element]
public sealed class StatsLoader : Component
{
    public Text winStreak = null!;
    public Text gamesPlayed = null!;
    public Text roundsWon = null!;
    public Text bestStreakEver = null!;
    public Text winLose = null!;
    public Text pGinKnockSmall = null!;
    public Text pGinKnockBig = null!;

    public void FillStats(RummyUserStats stats)
    {
        winStreak.Content = $"{stats.CurrentWinStreak}";
        gamesPlayed.Content = $"{stats.GamesPlayed}";
        roundsWon.Content = $"{stats.RoundsWon}";
        bestStreakEver.Content = $"{stats.LifetimeHighestWinStreak}";
        // Losses are not stored but derived: 7 won of 10 played reads 7/3.
        winLose.Content = $"{stats.GamesWon}/{stats.GamesPlayed - stats.GamesWon}";

        var (knockWord, ginWord) = MultiAppManager.GetApp() switch
        {
            MultiAppManager.App.Kavrels => ("Knocker", "Ginner"),
            MultiAppManager.App.Brisko => ("Going Out", "Rummy"),
            MultiAppManager.App.Tessora => ("Go Out", "Tessora"),
            _ => ("", ""),
        };
        var knocks = $"{stats.PercentageOfKnocks}% {knockWord}";
        var gins = $"{stats.PercentageOfGins}% {ginWord}";
        // The larger percentage takes the big field; on a tie the comparison is false and gins
        // take it.
        var knocksMore = stats.PercentageOfGins < stats.PercentageOfKnocks;
        pGinKnockBig.Content = knocksMore ? knocks : gins;
        pGinKnockSmall.Content = knocksMore ? gins : knocks;
        // Activated last, so the block appears with its texts already filled.
        Node.Active = true;
    }
}
