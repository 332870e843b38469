using System.Collections;
using Engine;

namespace Velmora.Bits.Minigame;

public sealed partial class MiniGamesController
{
    private Routine? expirationWait;

    /// <summary>Ends the game when its plan ends: at once, or after a wait that takes the place of an earlier one.</summary>
    public void ExpirationCheck()
    {
        CancelExpirationCheck();
        if (IsExpired())
            End();
        else
            expirationWait = FrameLoop.StartRoutine(WaitForEnd());
    }

    public void CancelExpirationCheck() => expirationWait?.Stop();

    public bool IsExpired() => GetCurrentUnixTimestamp() >= Model.EndDate;

    public long GetCurrentUnixTimestamp() => (long)Math.Round(host.Time.Now.ToUnixTimeMilliseconds() / 1000.0);

    private IEnumerator WaitForEnd()
    {
        yield return Wait.Until(IsExpired);
        End();
    }

    private void End()
    {
        // Who has just asked for the game is told as well as who plays it.
        var isWaitedFor = _openMiniGamePopup || MiniGamePopupRef != null;
        _openMiniGamePopup = false;
        Model.CallOnExpiration();
        CloseMiniGame();
        if (isWaitedFor)
            PopupGameAdapter.ShowMessagePopup(EXPIRATION_MESSAGE);
    }

    /// <summary>The player can't go on: the server has no plan any more, or something is wrong.</summary>
    private void GiveUp()
    {
        _openMiniGamePopup = false;
        var hasEnded = Model.ActivePlan == null;
        if (hasEnded)
            Model.CallOnExpiration();
        CloseMiniGame();
        PopupGameAdapter.ShowMessagePopup(hasEnded ? EXPIRATION_MESSAGE : FailureMessage);
    }
}
