using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>
/// Shows the time of a turn and, after it, the player's time bank. What happens when they run out is the server's decision. So they all
/// count real time, because game time falls behind the server's clock whenever the machine stalls.
/// </summary>
[Element]
public abstract class BaseTimerView : Component
{
    public abstract void TurnTimerPointerToClient(bool animateFromOtherState);

    public abstract void TurnTimerPointerToOpponent(bool animateFromOtherState);

    /// <param name="resumingRound">Starts from the time that is left of the turn, not from the whole.</param>
    /// <param name="rummyTable">Null keeps the table.</param>
    public abstract void StartTimer(bool resumingRound, RummyTable? rummyTable);

    public abstract void StopTimer();

    /// <summary>Goes on with a time bank, from the figure that the server has just stored in the table.</summary>
    public abstract void RefreshGlobalTimer(RummyTable currTable, bool opponentTurn);

    /// <summary>Stops the time bank and takes its look away.</summary>
    public abstract void ReturnTimerToNormal(bool animate);

    public abstract void Init(RummyTable? rummyTable);

    /// <summary>Shows or hides the timer.</summary>
    public abstract void SetState(bool state);

    /// <param name="action">Runs when the fade has reached its end.</param>
    public abstract void Fade(float endValue, bool immediate, Action? action);

    /// <summary>While the player is quitting, no timer starts.</summary>
    public abstract void SetIsQuited(bool isQuited);
}
