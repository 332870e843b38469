/*
 * Runs the bar phase of the end screen, from fading in to reporting that it is over. SetData must
 * come before Play, which uses the result and the end value stored there. For a winner the end of
 * the fill leads through EndPhase to Complete; for a loser a fixed time leads straight to
 * Complete. Complete fades the view out and calls the callback given to Play, whereas Skip only
 * stops the fill and hides the view.
 */
using System.Numerics;
using cardGames.models;
using common;
using Engine;
using rummy.views;

namespace cardGames.views;

/// <summary>The phase of a kavrels match in which the gap in points fills the bar and finds its multiplier.</summary>
[Element]
public sealed class KavrelsSummaryView : Component
{
    private const double FadeTime = .2;
    private const float WinDelay = .7f;
    private const float LoseDelay = .3f;
    private const double TimeToExplain = 3;

    private float endValueOnBar;
    private bool playerWon;
    private Action? done;

    public KavrelsProgressBar kavrelsProgressBar = null!;
    public MAvatarView playersAvatar = null!;
    public MAvatarView opponentsAvatar = null!;
    public Text playersPoints = null!;
    public Text opponentsPoints = null!;
    public Text pointsGap = null!;
    public Template goldKavrelsComet = null!;
    public Node cometOrigin = null!;
    public Node cometTarget = null!;
    public float minTime = 2.5f;
    public float segmentFillTime = 1.1f;
    public float winEndDelay = .45f;
    public float totalLosePhaseTime = 3;

    public void SetData(bool playerWon, KavrelsDataContainer kavrelsData)
    {
        this.playerWon = playerWon;
        // Asking for animation empties the bar only for a winner; a loser's bar is set to its end
        // value right here.
        kavrelsProgressBar.Init(playerWon, kavrelsData.Thresholds!, kavrelsData.Multipliers!, kavrelsData.PointsGap, animate: true);
        endValueOnBar = KavrelsProgressBar.GetProportionalEndValue(kavrelsData.Thresholds!, kavrelsData.PointsGap);
        playersPoints.Content = $"{kavrelsData.PlayersPoints}";
        opponentsPoints.Content = $"{kavrelsData.OpponentsPoints}";
        pointsGap.Content = $"{kavrelsData.PointsGap}";
    }

    public void Play(Action done)
    {
        this.done = done;
        Node.Active = true;
        ShowPlayers();
        Node.FadeTo(1, FadeTime);
        var end = endValueOnBar + KavrelsProgressBar.Nudge;
        if (playerWon)
        {
            // The wait after the fill makes up the least time, reckoned with one segment: 2.5 - .7
            // - 1.1 leaves .7 seconds. Further segments lengthen the phase, and the lower limit of
            // 0 covers settings that leave nothing to wait for.
            kavrelsProgressBar.StartProgress(end, segmentFillTime, WinDelay, minFill: 0, () => Delay(Math.Max(minTime - WinDelay - segmentFillTime, 0), EndPhase));
            FlyGoldKavrelsComet();
        }
        else
        {
            kavrelsProgressBar.StartProgress(end, segmentFillTime, LoseDelay, minFill: 0, onDone: null);
            // Counted from the start of Play, so a loser's phase lasts equally long whatever the
            // gap.
            Delay(totalLosePhaseTime, Complete);
        }
    }

    public void Skip()
    {
        kavrelsProgressBar.FillSequence?.Cancel();
        Node.Active = false;
    }

    private void ShowPlayers()
    {
        var table = rummy.models.RummyModelManager.Instance.GetTable();
        // Seat 0 supplies the player's avatar and seat 1 the opponent's; if the table, player or
        // user is missing, null is passed on.
        playersAvatar.SetAvatarModel(table?.GetPlayer(0)?.User?.GetMAvatar());
        opponentsAvatar.SetAvatarModel(table?.GetPlayer(1)?.User?.GetMAvatar());
    }

    private void FlyGoldKavrelsComet()
    {
        var comets = ModularEndGameOverlay.ShowComets();
        // The kavrels don't fly to the coin box, which the overlay has lifted.
        OverlaysManager.Instance.CometFlightDone();
        // The number of comets grows with the fill: 4 for an empty bar, 7 for half of it, 10 for a
        // full one.
        comets.FlyComets(goldKavrelsComet, (int)(6 * endValueOnBar) + 4, cometOrigin, cometTarget, initial_delay: .15, flight_time: .55,
            path_points: new Vector2(-.3f, .22f));
        CardGamesSoundsController.Instance.EndGameKavrelsComet();
    }

    /// <summary>A winner gets a moment to look at the full bar, and a newcomer the time to read about it.</summary>
    private void EndPhase()
    {
        var explanation = OverlaysManager.Instance.GetActiveOverlay<KavrelsEndGameFTUE>();
        explanation?.OpenToolTip(KavrelsEndGameFTUE.BarStep);
        // With the default delay this is .45 seconds, or 3.45 while the explanation is open.
        Delay(winEndDelay + (explanation == null ? 0 : TimeToExplain), Complete);
    }

    private void Complete()
    {
        // The callback doesn't wait for the fade, so whatever it starts overlaps with the last .2
        // seconds of this view.
        Node.FadeTo(0, FadeTime).Then(() => Node.Active = false);
        done?.Invoke();
    }
}
