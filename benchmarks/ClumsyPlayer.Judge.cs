using System.Numerics;

namespace Benchmarks;

// What must hold after a gesture.
internal sealed partial class ClumsyPlayer
{
    /// <summary>How far from the drop a card may come to rest: one place.</summary>
    private const float CardReach = 75;

    /// <summary>The same for a tile, in cell widths.</summary>
    private const float TileReach = 1.25f;

    /// <summary>A picture that has moved less is where it was.</summary>
    private const float LeastRise = 8;

    /// <returns>Null if nothing is wrong.</returns>
    private string? Judge(Attempt attempt, Look before, Look after)
    {
        if (attempt.Wish == Wish.Anything)
            return null;
        var kept = after with { Hand = after.Hand.FindAll(seen => before.Find(seen.Piece) != null) };
        var gained = after.Hand.Except(kept.Hand).FirstOrDefault();
        var lost = before.Hand.Select(seen => seen.Piece).Except(after.Hand.Select(seen => seen.Piece)).ToList();
        // Undo gives him new pieces for those that he had laid, or for all.
        if (attempt.Wish == Wish.AsBefore && $"{before}" == $"{after}")
            return null;
        // A single piece may rather have been thrown after a draw.
        if (kept.Hand.Count == 0 && after.Hand.Count == before.Hand.Count && after.Hand.Count > 1)
            return $"{before}" == $"{after}" ? null : attempt.Wish == Wish.AsBefore ? "Undo leaves the hand changed" : "the table is fetched anew";

        // His time has run out, and what he had laid without right comes back.
        if (after.Hand.Count > before.Hand.Count + 1)
            return null;

        var how = attempt.Way > 0 ? "a drag" : attempt.Clicks > 1 ? "a double click" : attempt.Hold > SurelyQuick ? "a slow click" : "a click";
        if (attempt.First is { Attempt.Wish: Wish.Draw })
            how += ", while what he drew was flying,";
        else if (attempt.First != null)
            how += " at the place of his last click";
        var thrown = lost.Except(after.Melds).ToList();
        if (thrown.Count > 0 && attempt.Wish != Wish.Throw)
            return $"{how} throws a piece against his will";
        if (thrown.Exists(piece => piece != attempt.Piece))
            return $"{how} throws another piece";
        if (lost.Count > thrown.Count && attempt.Wish is not (Wish.Add or Wish.Join))
            return $"{how} lays pieces on the table against his will";
        if (attempt.First is { Attempt.Wish: Wish.Draw } && gained == null)
            return $"{how} costs him what he drew";
        // With a joker that he takes, the game sorts his cards.
        if (OthersMoved(attempt, before, after) && attempt.Wish != Wish.Keep && !(attempt.Wish == Wish.Add && gained != null))
            return $"{how} moves other pieces";

        var isTold = hints > 0;
        var then = before.Find(attempt.Piece);
        var now = after.Find(attempt.Piece);
        return attempt.Wish switch
        {
            Wish.Draw when gained == null && before.Top != after.Top => $"{how} throws what it draws",
            Wish.Draw when gained == null && !isTold => $"{how} draws nothing",
            Wish.Draw when gained != null && attempt.IsToHand && !LiesWhereMeant(gained, attempt, grip: default, after) =>
                "a drawn piece lies elsewhere than where he meant it",
            Wish.Choose when !isTold && MathF.Abs(now!.Face.Y - then!.Face.Y) < LeastRise => $"{how} does nothing",
            Wish.Throw when thrown.Count == 0 && !isTold => $"{how} throws nothing",
            Wish.Join when lost.Count == 0 => $"{how} doesn't add a piece to the meld that it touches",
            Wish.Refusal when !isTold => $"{how} does nothing, and he isn't told why",
            Wish.Put when !LiesWhereMeant(now!, attempt, then!.Place - attempt.From, after) => $"{how} leaves a piece elsewhere than where he meant it",
            // What comes back from a drag is no longer chosen.
            Wish.AsBefore when attempt.Way > 0 && before.Order != kept.Order || attempt.Way == 0 && $"{before}" != $"{kept}" => $"{how} leaves the hand changed",
            _ => null,
        };
    }

    /// <summary>Tiles may make room in their row for one that is dropped among them.</summary>
    private static bool OthersMoved(Attempt attempt, Look before, Look after)
    {
        var then = before.Hand.FindAll(seen => seen.Piece != attempt.Piece && after.Find(seen.Piece) != null);
        var now = after.Hand.FindAll(seen => seen.Piece != attempt.Piece && before.Find(seen.Piece) != null);
        // A tile that comes into a full row sends its end to the other one.
        if (attempt.IsToHand && Tiles is { Rack: var rack } && then.CountBy(seen => CellOf(seen).Row).Any(row => row.Value == rack.Columns)
            && then.Find(seen => CellOf(seen).Row != CellOf(after.Find(seen.Piece)!).Row) is { } sent)
        {
            then.Remove(sent);
            now.RemoveAll(seen => seen.Piece == sent.Piece);
        }
        if (!then.Select(seen => seen.Piece).SequenceEqual(now.Select(seen => seen.Piece)))
            return true;
        return Tiles != null && then.Zip(now, (from, to) => (From: CellOf(from), To: CellOf(to)))
            .Any(cells => attempt.IsToHand ? cells.From.Row != cells.To.Row : cells.From != cells.To);
    }

    /// <summary>Whoever lets go on his way may mean the place where his hand is, or the one to which it was going.</summary>
    /// <inheritdoc cref="LiesAt"/>
    private static bool LiesWhereMeant(Seen moved, Attempt attempt, Vector2 grip, Look after) =>
        LiesAt(moved, attempt.To, grip, after) || LiesAt(moved, attempt.Reach.To, grip, after);

    /// <param name="grip">Where the middle of the piece was, from the pointer that held it. At a card both are near enough.</param>
    private static bool LiesAt(Seen moved, Vector2 drop, Vector2 grip, Look after)
    {
        if (Tiles is not { Rack: var rack })
        {
            var (left, right) = (after.Hand[0].Place.X, after.Hand[^1].Place.X);
            return IsNear(drop.X, left, right, CardReach) || IsNear(drop.X + grip.X, left, right, CardReach);
        }
        drop += grip;
        var row = Math.Clamp(rack.CellAt(drop).Row, 0, rack.Rows - 1);
        if (CellOf(moved).Row != row)
            return after.Hand.Count(seen => CellOf(seen).Row == row) == rack.Columns;
        return IsNear(drop.X, rack.CanvasPointOf(new(0, row)).X, rack.CanvasPointOf(new(rack.Columns - 1, row)).X, TileReach * rack.CellSize.X);

        // Beside the hand, its end is meant.
        bool IsNear(float x, float first, float last, float reach) => MathF.Abs(moved.Place.X - Math.Clamp(x, first, last)) < reach;
    }
}
