using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>A tile on the rack, the board or the pile, or on its way between them. It knows no rules, and shows what it is told.</summary>
public sealed partial class TileView : GamePieceView, IOwnFlight
{
    /// <summary>The body's parent: it rises, sways and turns over in a flight.</summary>
    public Node air = null!;

    private TileViewInput tileInput = null!;
    private Tween? turning;

    public TileViewVisual Visual { get; private set; } = null!;

    /// <summary>False for a tile that is carried, or that lies on the pile.</summary>
    public bool HasCell => tileInput.holder?.GetTileView(GetOrigin()) == this;

    public TileViewInput GetTileInput() => tileInput;

    /// <summary>The tile's cell in its holder. A carried tile keeps the one that it has left.</summary>
    public TileCell GetOrigin() => tileInput.origin;

    /// <summary>Empties the tile's cell.</summary>
    public void SelfDisplace(bool andRemoveHolder)
    {
        tileInput.holder?.DisplaceTile(this);
        if (andRemoveHolder)
            tileInput.ClearHolder();
    }

    public override void Setup()
    {
        tileInput = Node.Get<TileViewInput>()!;
        Visual = Node.Get<TileViewVisual>()!;
    }

    public override void ShowFace() => UpdateCardDeck();

    public override void SetCard(string? sprite) => Visual.face.Art = sprite ?? Graphics.CardBack;

    public override void TurnOver(double seconds) => TurnOver(seconds, delay: 0);

    /// <summary>Replaces a turn that has begun. The view is so wide that a real half turn would not be edge-on at its middle, so the tile narrows instead.</summary>
    public Tween TurnOver(double seconds, double delay)
    {
        turning?.Cancel();
        return turning = this.Sequence(turn => turn
            .Delay(delay)
            .Append(air.ScaleTo(new Vector2(0, 1), seconds / 2, Ease.Sine.In))
            .Call(ShowFace)
            .Append(air.ScaleTo(Vector2.One, seconds / 2, Ease.Sine.Out)));
    }

    public override void EnableRaycasting(bool raycastable) => tileInput.boxCollider.Touchable = raycastable;

    public override IEnumerator DisableMeldIndication()
    {
        Visual.Decolor(immediately: false);
        yield return null;
    }

    /// <summary>The rim has the colour of the meld's number, so set <see cref="cardGames.models.Card.PartOfMeld"/> first.</summary>
    /// <param name="mark">A tile shows no marks of cards, so with one nothing happens.</param>
    public override void ShowBackgroundIndication(bool show, MeldMark? mark)
    {
        if (mark != null)
            return;
        if (show && CardModel?.PartOfMeld is { } meld)
            Visual.ColorInMeld(int.Parse(meld, CultureInfo.InvariantCulture), immediately: false);
        else
            Visual.Decolor(immediately: false);
    }

    /// <summary>The tile shrinks at once; the delay only puts off its end.</summary>
    public override void FadeCard(float duration, float delay, Ease ease, bool andDestroy, Action? onDone)
    {
        StopTravel();
        EnableRaycasting(false);
        Node.ScaleTo(0, duration, ease);
        Delay(duration + delay, () =>
        {
            onDone?.Invoke();
            if (andDestroy)
                Node.Destroy();
        });
    }

    public override string? GetSpriteForShine() => Visual.face.Art;

    // Tiles have no undo marks, lie straight, and stay in reach for a refused double tap.
    public override void ShowAddIndication(bool show, MeldMark? mark = null) { }

    public override void FlipImage(bool x, bool flip) { }

    public override void RotateCard(Vector3 rotation) { }

    public override void DisableInteraction() { }

    Action IOwnFlight.FlightFrom(CardSourceView source)
    {
        TileFlight flight = source is DrawFromDeckButtonView ? Node.Get<TileDrawAnimation>()! : Node.Get<TilePickUpAnimation>()!;
        return () => flight.StartAnimation();
    }

    // Between two rounds nothing else empties the board.
    protected override void OnDestroyed() => SelfDisplace(andRemoveHolder: true);
}
