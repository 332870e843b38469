using common;

namespace cardGames;

/// <summary>One step of the end of a match. Whatever it runs reports to <see cref="EndGameController.PlayNextPhase"/> when it is done.</summary>
/// <param name="skip">Null for a phase that can't be skipped.</param>
public sealed class EndGamePhase(int phaseNum, Action play, Action? skip)
{
    public enum EndGamePhaseStatus { WaitingToPlay = 1, IsPlaying = 2, DonePlaying = 3 }

    public EndGamePhaseStatus CurrentEndGamePhaseStatus { get; private set; } = EndGamePhaseStatus.WaitingToPlay;

    public void PlayPhase()
    {
        LoggerController.Write("attempting to play phase" + phaseNum);
        CurrentEndGamePhaseStatus = EndGamePhaseStatus.IsPlaying;
        play();
    }

    /// <summary>A phase that can't be skipped is played, unless it is playing already.</summary>
    public void SkipPhase()
    {
        LoggerController.Write("attempting to skip phase" + phaseNum);
        if (skip != null)
        {
            CurrentEndGamePhaseStatus = EndGamePhaseStatus.IsPlaying;
            skip();
            return;
        }
        LoggerController.Error($"tried to skip unskippable phase {phaseNum}!! doing nothing in hope to play to the end");
        if (CurrentEndGamePhaseStatus == EndGamePhaseStatus.WaitingToPlay)
            PlayPhase();
    }

    public void MarkDone() => CurrentEndGamePhaseStatus = EndGamePhaseStatus.DonePlaying;
}
