using Engine;

namespace rummy.views;

/// <summary>What the deck and the discard pile share. The table controller takes their taps and drags, and asks them whether they are open.</summary>
public abstract class CardSourceView : TableFollower, IHasCursor
{
    private const float ShakeAngle = 25;
    private const float ShakeSwings = 3;

    public float shakeDuration = .5f;

    /// <summary>Seconds after a shake in which there is no other.</summary>
    public float shakeProtectionDuration = 1.25f;

    private Tween? shaker;
    private double nextShake;

    /// <summary>The table's state lets the player use it.</summary>
    public bool Interactable { get; set; }

    Cursor IHasCursor.Cursor => Interactable ? Cursor.Hand : Cursor.Arrow;

    protected static BaseTableAnimationView TableController =>
        BaseTableAnimationView.Instance ?? throw new InvalidOperationException("There is no table controller to move a card.");

    /// <summary>Takes the top piece, which flies to the hand.</summary>
    /// <returns>Null if there is none, or the source is not open.</returns>
    public abstract GamePieceView? HandleClick();

    /// <summary>The top piece, made ready to leave; null if there is none.</summary>
    public abstract GamePieceView? LiftTopCard();

    /// <summary>Shows that the player's move was refused.</summary>
    public abstract void ShakeCard();

    public void StopShakeAnimation() => shaker?.Finish();

    /// <returns>Null if the last shake is too recent.</returns>
    protected Tween? Shake(Node shaken)
    {
        if (Host.Time.Game < nextShake)
            return null;
        nextShake = Host.Time.Game + shakeProtectionDuration;
        Sounds.PlayInvalidAction();
        return shaker = shaken.PunchTurn(ShakeAngle, shakeDuration, ShakeSwings);
    }

    /// <summary>Flies the piece to the hand; the move is sent when it has arrived.</summary>
    protected GamePieceView Take(GamePieceView piece, Action send)
    {
        TableController.Gestures.RememberLook(piece);
        TableController.MoveCardToHand(piece, send, isWait: true, piece.Node.Get<IOwnFlight>()?.FlightFrom(this));
        Interactable = false;
        return piece;
    }
}

/// <summary>A component of a piece that brings it to the hand in its own way, and completes the move itself.</summary>
public interface IOwnFlight
{
    Action FlightFrom(CardSourceView source);
}
