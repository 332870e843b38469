using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>The meld area of Contract: the player's melds along one line, the opponent's along another.</summary>
public sealed class Rummy51EntireMeldView : EntireMeldView
{
    private const float MELD_AREA_WIDTH_PLAYER = 1060;
    private const float MELD_AREA_WIDTH_OPPO = 1000;
    private const float MAX_SPACE_BW_MELDS = 40;
    private const float MAX_SPACE_BW_CARDS = 45;
    private const float PlayersExtraSpace = 5;

    /// <summary>The opponent's pieces grow from this size on their way to the table.</summary>
    private const float OpponentPieceScale = .3f;

    /// <summary>The area's ground.</summary>
    public Group meldAreaImg = null!;

    /// <summary>Lit while the selection could be laid here.</summary>
    public Node glowImage = null!;

    // Where the two lines start.
    public Node linePlayer = null!;
    public Node lineOppo = null!;

    /// <summary>Seconds of every move of the layout.</summary>
    public float CONTRACTION_TIME = .5f;

    /// <summary>The size of a piece in a meld, as a part of <see cref="MeldLine.CARD_WIDTH"/>.</summary>
    public float cardSizeFactor = .5f;

    private Side player = null!;
    private Side opponent = null!;
    private Tween? fade;

    private sealed record Side(Node Start, MeldLine Line)
    {
        public List<Rummy51MeldView> Melds { get; } = [];
    }

    public override List<ContractMeldView> GetAllMeldViews() => [.. player.Melds, .. opponent.Melds];

    public override void FadeInMeldArea(float time) => FadeGround(1, time);

    public override void FadeOutMeldArea(float time) => FadeGround(0, time);

    public override void FadeOutTableElementsForEndRound() => GetAllMeldViews().ForEach(view => view.FadeOut());

    public override void SetMeldAreaGlow(bool enable) => glowImage.Active = enable;

    public override Node GetMeldAreaImageFotTutorial() => meldAreaImg.Node;

    public override bool IsOverMeld(PointerEvent eventData, ContractMeldView meld) => PointingAreaView.Holds(meld.Node, eventData.Position);

    public override void RepositionMeldViewAfterUpdate()
    {
        Arrange(player, fromUndo: false);
        Arrange(opponent, fromUndo: false);
    }

    protected override void OnCreated() => ClearAllMeldViews();

    protected override void InitMeldView(string meldId, ContractMeldView meldView, bool isPlayer, bool fromUndo)
    {
        if (meldView is not Rummy51MeldView view)
            throw new InvalidOperationException("tessora accessing rummy51 specific code");
        view.CardViews.ForEach(piece => SetCardVisualAfterAdd(piece, isPlayer));
        view.SetSortingOrder(isRaised: isPlayer);
        var side = isPlayer ? player : opponent;
        side.Melds.Add(view);
        Arrange(side, fromUndo);
    }

    protected override void RemoveMeldView(ContractMeldView meldView)
    {
        foreach (var side in (Side[])[player, opponent])
        {
            side.Melds.RemoveAll(view => view == meldView);
            side.Line.Forget(meldView.MeldId);
        }
    }

    protected override void ClearAllMeldViews()
    {
        player = new(linePlayer, new(MELD_AREA_WIDTH_PLAYER, cardSizeFactor, MAX_SPACE_BW_MELDS + PlayersExtraSpace, MAX_SPACE_BW_CARDS + PlayersExtraSpace));
        opponent = new(lineOppo, new(MELD_AREA_WIDTH_OPPO, cardSizeFactor, MAX_SPACE_BW_MELDS, MAX_SPACE_BW_CARDS));
    }

    protected override void SetCardVisualAfterAdd(GamePieceView cardView, bool isPlayer)
    {
        if (!isPlayer)
            cardView.Node.Scale = new(OpponentPieceScale);
    }

    // The layout of the whole line does it all.
    protected override void UpdateMeldArea(ADD_TO_MELD_MODE addToMeldMode, GamePieceView cardView, GamePieceView anchorTile, int differenceFromAnchor, ContractMeldView meldView) { }

    private void Arrange(Side side, bool fromUndo)
    {
        var outlines = side.Melds.ConvertAll(view => new MeldOutline(view.MeldId, view.CardViews.Count, view.CardViews.Exists(piece => piece.CardModel!.IsJoker)));
        foreach (var (view, place) in side.Melds.Zip(side.Line.Arrange(outlines)))
            view.RepositionMeldCards(side.Start.Position + new Vector2(place.Middle, 0), place, fromUndo);
    }

    private void FadeGround(float to, float time)
    {
        fade?.Cancel();
        fade = meldAreaImg.FadeTo(to, Math.Max(0, time));
    }
}
