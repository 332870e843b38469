using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>What melds and deadwood share: the size of a card that is laid open, and how it gets there.</summary>
internal static class OpenCards
{
    public const float Width = 152.8f;

    /// <summary>Takes a piece over from its holder without moving it on screen.</summary>
    public static void Adopt(Node holder, GamePieceView piece, int index = -1)
    {
        piece.StopTravel();
        piece.DisableInteraction();
        piece.ShowMeldIndication(false);
        piece.ShowAddIndication(false);
        // A piece that is still to grow from nothing has no size or angle that could be kept.
        var place = piece.Node.CanvasPosition;
        holder.Attach(piece.Node, index, keepPlace: piece.Node.Scale != Vector2.Zero);
        piece.Node.CanvasPosition = place;
    }

    /// <summary>Moves a piece upright to a place in its holder.</summary>
    /// <param name="zoom">Above 1 the piece seems lifted off the table.</param>
    public static Tween Fly(GamePieceView piece, Vector2 place, double seconds, Ease ease, float zoom = 1) =>
        piece.Travel(piece, new(place, 0), Vector3.Zero, new(zoom * Width / piece.Node.Width), seconds, ease);
}
