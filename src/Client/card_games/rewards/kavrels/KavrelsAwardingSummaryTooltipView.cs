/*
 * Puts the higher score in the upper row and the lower one beneath it, each with the name of its
 * side, and shows the gap on a bar that is filled at once. Setup may run again with new data,
 * because it starts the minus from its first place and the bar rebuilds its marks. ResetData
 * clears only the bar.
 */
using System.Numerics;
using cardGames.models;
using Engine;
using SkiaSharp;

namespace cardGames.views;

/// <summary>Both scores of a kavrels match, their gap, and where that lies on the bar.</summary>
[Element]
public sealed class KavrelsAwardingSummaryTooltipView : Component
{
    private const int MostPlayersWithoutTeams = 3;

    private Vector2? minusHome;

    public Text winnerPoints = null!;
    public Text winnerIndicator = null!;
    public Text loserPoints = null!;
    public Text loserIndicator = null!;
    public Text pointsGap = null!;
    public Node minus = null!;
    public KavrelsProgressBar bar = null!;
    public SKColorF gapWinColor;
    public SKColorF gapLoseColor;

    /// <summary>Makes room for the brackets of a negative score in the upper row; its opposite does so for the lower row.</summary>
    public Vector2 negativeMinusMoveVector;

    public void Setup(KavrelsDataContainer kavrelsData, ModularEndgameAvatars? avatarsData)
    {
        // Four or more avatars mean teams. Without avatar data the comparison is false, and the
        // names for single players are used.
        var hasTeams = avatarsData?.AvatarsCount() > MostPlayersWithoutTeams;
        var player = (Name: hasTeams ? "My Team" : "You", Points: kavrelsData.PlayersPoints);
        var rival = (Name: hasTeams ? "Rival Team" : "Rival", Points: kavrelsData.OpponentsPoints);
        // A tie counts as a lead for the player: at 20 to 20 he gets the upper row and the winning
        // colour.
        var leads = player.Points >= rival.Points;
        var (winner, loser) = leads ? (player, rival) : (rival, player);
        winnerIndicator.Content = winner.Name;
        winnerPoints.Content = Write(winner.Points);
        loserIndicator.Content = loser.Name;
        loserPoints.Content = Write(loser.Points);

        // Starting from the remembered place keeps the shifts of repeated calls from adding up. If
        // both scores are negative, such as -5 and -20, the two moves cancel out.
        minus.Position = minusHome ??= minus.Position;
        if (winner.Points < 0)
            minus.Position += negativeMinusMoveVector;
        if (loser.Points < 0)
            minus.Position -= negativeMinusMoveVector;

        pointsGap.Content = $"{kavrelsData.PointsGap}";
        pointsGap.Color = leads ? gapWinColor : gapLoseColor;
        bar.Init(leads, kavrelsData.Thresholds!, kavrelsData.Multipliers!, kavrelsData.PointsGap, animate: false, dividerTextScale: 1.75f, dividerTextOffSet: -25);
    }

    public void ResetData() => bar.ResetData();

    private static string Write(int points) => points < 0 ? $"({points})Pt" : $"{points}Pt";
}
