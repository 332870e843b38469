using System.Collections;
using System.Numerics;
using cardGames;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using SkiaSharp;

namespace rummy.views;

/// <summary>How a piece shows that it belongs to a meld.</summary>
public sealed record MeldMark
{
    public SKColorF Color { get; set; }

    /// <summary>How far the piece stands out of the hand.</summary>
    public float Raise { get; set; }

    /// <summary>The length of the line over the piece; null for the piece's whole width.</summary>
    public float? Length { get; set; }
}

/// <summary>One card or tile on the table: in a hand, on the pile, in flight or in a meld.</summary>
[Element]
public abstract class GamePieceView : Component
{
    /// <summary>Above table and hand, and below what the table says.</summary>
    private const int AloftOrder = 102;

    /// <summary>Flights slow down at their end, so after this part of one the piece seems to lie.</summary>
    private const double LandingPart = .8;

    /// <summary>In canvas units. Who lets a piece go this close to its place has put it there.</summary>
    private const float ShortestFlight = 30;

    /// <summary>The journey that has the piece; null while it rests or is carried. Earlier ones no longer move it.</summary>
    private object? journey;
    private Tween? travel;
    private double landing;

    /// <summary>Null for a face-down piece whose card is not known.</summary>
    public Card? CardModel { get; set; }

    /// <summary>What the player sees of it, which may have risen from its place.</summary>
    public virtual Node Seen => Node;

    public bool isSelected => Rummy51SelectedCardController.Instance?.currSelected.Contains(this) == true;

    /// <summary>The piece is drawn above all that lie. Its landing ends this.</summary>
    public bool IsAloft
    {
        get => Node.Get<Canvas>() is { Enabled: true };
        set
        {
            if (value)
            {
                // The surroundings may lie higher still, as the hand does in a lesson.
                Node.GetOrAdd<Canvas>().Order = Math.Max(AloftOrder, Node.Parent?.GetAbove<Canvas>()?.Order ?? 0);
            }
            Node.Get<Canvas>()?.Enabled = value;
        }
    }

    public bool IsTravelling => journey != null && travel is { IsRunning: true };

    protected static TableGraphicsLoader Graphics => TableGraphicsLoader.Instance;

    /// <summary>What it would cover of the canvas with its middle there, standing upright.</summary>
    public SKRect BoundsAt(Vector2 middle)
    {
        var corner = Node.ToCanvas(default);
        var (x, y) = (Vector2.Distance(corner, Node.ToCanvas(new(Node.Width, 0))) / 2, Vector2.Distance(corner, Node.ToCanvas(new(0, Node.Height))) / 2);
        return new(middle.X - x, middle.Y - y, middle.X + x, middle.Y + y);
    }

    public void SetCard(Card? card, bool changeName, bool showFace)
    {
        CardModel = card;
        if (card == null)
        {
            LoggerController.Error("tried to put null face up on card object. back will remain shown");
            return;
        }
        if (showFace)
            SetCard(Graphics.CardModelToSprite(card));
        if (changeName)
            Node.Name = "Card " + card;
    }

    public void ShowMeldIndication(bool show, MeldMark? mark = null) => ShowBackgroundIndication(show, mark);

    public virtual void MarkAsLaidOff() => ShowAddIndication(true);

    /// <summary>Shows the piece in the deck that has just been installed. A known card turns face up.</summary>
    public void UpdateCardDeck() => SetCard(CardModel == null ? Graphics.CardBack : Graphics.CardModelToSprite(CardModel));

    /// <summary>Gives the piece to another holder, where it still has to <see cref="Travel"/> to its place. On the way it is above all that lie.</summary>
    public void LeaveFor(Node holder, int index = -1)
    {
        holder.Attach(Node, index, keepPlace: true);
        IsAloft = true;
    }

    /// <summary>Moves the piece within its parent.</summary>
    /// <inheritdoc cref="SetOff"/>
    /// <param name="position">The third value is the lift.</param>
    public Tween Travel(Component owner, Vector3 position, Vector3 angles, Vector2 scale, double seconds, Ease ease, double delay = 0)
    {
        var start = new Vector3(Node.Position, Node.Lift);
        var startScale = Node.Scale;
        var turn = angles - Node.Angles;
        turn = new(MathF.IEEERemainder(turn.X, 360), MathF.IEEERemainder(turn.Y, 360), MathF.IEEERemainder(turn.Z, 360));
        return SetOff(owner, Vector3.Distance(start, position), seconds, delay, part =>
        {
            PlaceAt(Vector3.Lerp(start, position, ease.At(part)));
            Node.Angles = angles - turn * (1 - part);
            Node.Scale = Vector2.Lerp(startScale, scale, part);
        });
    }

    /// <summary>For the sound of a piece that has just set off: runs when it seems to lie in its place, and at once if it doesn't fly.</summary>
    public void WhenLanded(Action action) => Delay(Math.Max(0, landing - Host.Time.Game), action);

    /// <summary>Takes the piece from the journey that has it.</summary>
    public virtual void StopTravel()
    {
        journey = null;
        IsAloft = false;
    }

    /// <param name="position">The third value is the lift.</param>
    public void PlaceAt(Vector3 position)
    {
        Node.Position = new(position.X, position.Y);
        Node.Lift = position.Z;
    }

    public abstract void Setup();

    public abstract void ShowFace();

    /// <summary>Turns the piece from its back to its face, which appears after half the time.</summary>
    public abstract void TurnOver(double seconds);

    public abstract void EnableRaycasting(bool raycastable);

    /// <summary>A routine that hides the meld mark after a while.</summary>
    public abstract IEnumerator DisableMeldIndication();

    /// <param name="mark">Null keeps the last one.</param>
    public abstract void ShowBackgroundIndication(bool show, MeldMark? mark);

    /// <summary>Marks the piece as the one that is being added to a meld or a hand.</summary>
    public abstract void ShowAddIndication(bool show, MeldMark? mark = null);

    public abstract void SetCard(string? sprite);

    /// <param name="x">True mirrors left and right, false top and bottom.</param>
    public abstract void FlipImage(bool x, bool flip);

    public abstract void FadeCard(float duration, float delay, Ease ease, bool andDestroy, Action? onDone);

    public abstract string? GetSpriteForShine();

    public abstract void RotateCard(Vector3 rotation);

    public abstract void DisableInteraction();

    /// <summary>Begins a journey. A later one or a drag takes the piece over; this one then still runs to its end, so that whoever waits for it is called.</summary>
    /// <param name="owner">The tween is cancelled with it.</param>
    /// <param name="way">How long the way is.</param>
    /// <param name="show">Puts the piece where it is after a part of the time.</param>
    /// <param name="landed">Runs at the end, unless something else has taken the piece over.</param>
    protected Tween SetOff(Component owner, float way, double seconds, double delay, Action<float> show, Action? landed = null)
    {
        var mine = journey = new object();
        landing = Host.Time.Game + (way < ShortestFlight ? 0 : delay + seconds * LandingPart);
        return travel = owner.Animate(0f, 1f, seconds, part =>
        {
            if (journey == mine && this.IsAlive())
                show(part);
        }, Ease.Linear, delay).WhenEnded(hasArrived =>
        {
            if (journey != mine || !this.IsAlive())
                return;
            StopTravel();
            if (hasArrived)
                landed?.Invoke();
        });
    }

    protected override void OnCreated()
    {
        Setup();
        if (!GameController.PlaysTiles && CardModel == null)
            SetCard(Graphics.CardBack);
        var decks = DeckController.Instance;
        decks.OnDeckChanged += UpdateCardDeck;
        AtEnd(() => decks.OnDeckChanged -= UpdateCardDeck);
    }
}
