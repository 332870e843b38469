using common;

namespace cardGames;

/// <summary>One step of the end of a match.</summary>
/// <param name="play">Calls what it is given when the phase is done.</param>
/// <param name="skip">Shows at once on what the phase would have ended. Null for a phase that can't be skipped.</param>
public sealed class EndGamePhase(int phaseNum, Action<Action> play, Action? skip)
{
    public enum EndGamePhaseStatus { WaitingToPlay = 1, IsPlaying = 2, DonePlaying = 3 }

    public EndGamePhaseStatus CurrentEndGamePhaseStatus { get; private set; } = EndGamePhaseStatus.WaitingToPlay;

    public void PlayPhase(Action done)
    {
        LoggerController.Write("attempting to play phase" + phaseNum);
        CurrentEndGamePhaseStatus = EndGamePhaseStatus.IsPlaying;
        play(done);
    }

    /// <summary>A phase that can't be skipped is played, unless it is playing already.</summary>
    public void SkipPhase(Action done)
    {
        if (skip == null)
        {
            if (CurrentEndGamePhaseStatus == EndGamePhaseStatus.WaitingToPlay)
                PlayPhase(done);
            return;
        }
        LoggerController.Write("attempting to skip phase" + phaseNum);
        CurrentEndGamePhaseStatus = EndGamePhaseStatus.IsPlaying;
        skip();
        done();
    }

    public void MarkDone() => CurrentEndGamePhaseStatus = EndGamePhaseStatus.DonePlaying;
}
