using System.Collections;
using System.Globalization;
using System.Numerics;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery;

/// <summary>Plays Contract with the pointer: first the moves that it has been given, then those of its strategy.</summary>
public class ContractRobot : TableRobot
{
    /// <summary>Long enough for a held meld to rise.</summary>
    private const double HoldSeconds = .7;

    /// <summary>Long enough for two presses of one card not to be a double tap.</summary>
    private const double TapPause = .35;

    private readonly Queue<ContractMove> script = [];

    /// <summary>Returns the move to make, or null to make none. Without a strategy the robot makes only the moves that it is given.</summary>
    public Func<TableAnimationsViewRummy51, ContractMove?>? Strategy { get; set; } = new ContractStrategy().Choose;

    /// <summary>All moves that it was given have been made. Their answers may still be on their way.</summary>
    public bool IsDone => script.Count == 0 && !IsMoving;

    /// <summary>Gives a logged-in game a robot, which asks for a seat at the table.</summary>
    public static ContractRobot SitDown(TestGame game, IRummyMatch match) => SitDown<ContractRobot>(game, match);

    /// <param name="moves">See <see cref="ContractMove.Parse"/>.</param>
    public void Play(string moves)
    {
        foreach (var move in ContractMove.Parse(moves))
            script.Enqueue(move);
    }

    protected override IEnumerator? NextGesture(RummyTable table, BaseTableAnimationView surface)
    {
        if (surface is not TableAnimationsViewRummy51 view || view.IsInMeldingAnimation() || PopupManager.Instance.IsPopupShown)
            return null;
        return (script.TryDequeue(out var given) ? given : Strategy?.Invoke(view)) is { } move ? GestureFor(move, view) : null;
    }

    /// <summary>Where to bring a piece for a meld.</summary>
    /// <param name="piece">Null if the move names none.</param>
    protected virtual Vector2 PointOn(ContractMeldView meld, GamePieceView? piece, TableAnimationsViewRummy51 view) => meld.Node.Middle;

    /// <summary>Of twins, those that lie together as this meld.</summary>
    private static List<GamePieceView> PiecesOf(ContractMove move, TableAnimationsViewRummy51 view) =>
        view.HandView.GetMeldsInHand().Find(meld => Rummy51SelectedCardController.GetCardViewListString(meld) == move.Cards)
        ?? Rummy51MeldManager.PiecesOf(new CardsList(move.Cards), view.HandView.Pieces)
        ?? throw new InvalidOperationException($"The robot is to play {move.Cards}, but its hand is {view.HandView.GetCardsInHand(updateModel: false)}.");

    private Vector2 MeldPoint(ContractMove move, TableAnimationsViewRummy51 view)
    {
        if (view.TableMelds.GetMeldViewByMeldId(move.Meld.ToString(CultureInfo.InvariantCulture)) is not { } meld)
            return view.MeldAreaPoint;
        return PointOn(meld, PiecesOf(move, view).FirstOrDefault(), view);
    }

    private IEnumerator GestureFor(ContractMove move, TableAnimationsViewRummy51 view) => move.Kind switch
    {
        ContractAction.Draw => move.Drags ? Drag(view.DeckPoint, view.HandPoint) : Take(view.DeckPoint),
        ContractAction.Pickup => move.Drags ? Drag(view.PilePoint, view.HandPoint) : Take(view.PilePoint),
        ContractAction.DrawDiscard => Drag(view.DeckPoint, view.PilePoint),
        ContractAction.DrawAdd => Make(new(view.DeckPoint, MeldPoint(move, view)), StepsToSee),
        ContractAction.Sort => TapLargeButton(view, toGoOut: false),
        ContractAction.GoOut => TapLargeButton(view, toGoOut: true),
        ContractAction.Undo => Tap(view.undoButtonView.Undo.Middle),
        ContractAction.Select => TapEach(PiecesOf(move, view), then: null),
        ContractAction.Discard when !move.Drags => Tap(GripOf(PiecesOf(move, view)[0]), times: 2),
        ContractAction.Discard => Carry(move, view, view.PilePoint),
        _ => Carry(move, view, MeldPoint(move, view)),
    };

    /// <summary>Sort and going out share one place, so the robot waits for a spin to end, and taps only if the button that it wants is there.</summary>
    private IEnumerator TapLargeButton(TableAnimationsViewRummy51 view, bool toGoOut)
    {
        var buttons = view.tableContentsView.ButtonsView;
        while (buttons.Node.Get<Animator>() is { Enabled: true, Progress: < 1 })
            yield return null;
        if (buttons.IsAnyButtonOn == toGoOut)
            yield return Run(Tap(buttons.Node.Middle));
    }

    private IEnumerator Carry(ContractMove move, TableAnimationsViewRummy51 view, Vector2 to)
    {
        var pieces = PiecesOf(move, view);
        return move.Drags ? Drag(GripOf(pieces[0]), to, pieces.Count > 1 ? HoldSeconds : 0) : TapEach(pieces, then: to);
    }

    private IEnumerator TapEach(List<GamePieceView> pieces, Vector2? then)
    {
        // From the left, as people do.
        foreach (var piece in pieces.OrderBy(piece => piece.Node.Index).ToList())
        {
            if (!piece.IsAlive())
                yield break;
            yield return Run(Tap(GripOf(piece)));
        }
        yield return Wait.Seconds(TapPause);
        if (then is { } point)
            yield return Run(Tap(point));
    }
}
