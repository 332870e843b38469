using System.Numerics;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

// How a tile gets to its cell.
public sealed partial class TileView
{
    private const double ReturnTime = .4;
    private const double ShadowLandingTime = .1;
    private const double ShadowLeavingTime = .05;

    /// <summary>How high a tile rises on its way from one plane to another, in its own widths.</summary>
    private const float HopHeight = .6f;

    private static BaseTableAnimationView? Table => BaseTableAnimationView.Instance;

    /// <summary>Moves the tile to its origin cell. Meanwhile it is the table's piece in transit, and takes no press.</summary>
    /// <param name="delay">Seconds before it sets off.</param>
    public Tween Move(double duration, Ease? ease = null, double delay = 0)
    {
        var holder = tileInput.holder ?? throw new InvalidOperationException($"{this} is to move to its cell, but lies in no grid.");
        var cell = GetOrigin();
        holder.Adopt(this);
        var target = holder.TargetPosition(cell);
        var changesPlane = Math.Abs(Node.Lift) > 1;
        var hop = changesPlane ? HopHeight * Node.Width : 0;
        if (holder is RackHolderView)
            Visual.HideShadow(ShadowLeavingTime);
        else
            Visual.ShowShadow(Math.Max(0, delay + duration - ShadowLandingTime), ShadowLandingTime);
        var way = ease ?? Ease.Out;
        return Travel(new(target, duration, way, way) { Height = hop, Delay = delay }, landed: () =>
        {
            ValidatePosition(holder, cell);
            EnableRaycasting(true);
            if (holder is RackHolderView)
                Table?.HandView.DetectMelds();
        });
    }

    /// <summary>The cell that the tile last had in the rack, or else a free one.</summary>
    public TileCell FreeCellIn(RackHolderView rack) =>
        rack.IsPositionValid(tileInput.RackCell) && !rack.IsOccupied(tileInput.RackCell) ? tileInput.RackCell : rack.GetFirstFreeCell();

    /// <summary>Enters the tile in the rack, in its <see cref="FreeCellIn"/>. It does not move on screen.</summary>
    public void SelfInsertToHolder(RackHolderView rack)
    {
        if (rack.GetTileView(tileInput.RackCell) != this)
            rack.InsertTile(this, FreeCellIn(rack));
    }

    /// <summary>Brings the tile back to the rack, from the pointer or from the board.</summary>
    public void ReInsert()
    {
        var rack = RackHolderView.Instance;
        SelfInsertToHolder(rack);
        rack.Adopt(this);
        var isFar = Vector2.Distance(Node.Position, rack.TargetPosition(GetOrigin())) > rack.CellSize.Y / 2;
        Move(isFar ? ReturnTime : 0);
    }

    /// <summary>The tile keeps its origin, but its cell counts as free.</summary>
    public void LeaveCellForDrag()
    {
        StopTravel();
        SelfDisplace(andRemoveHolder: false);
        IsAloft = true;
        Visual.Settle();
        Visual.Decolor(immediately: false);
        Visual.ShowShadow(delay: 0, ShadowLandingTime);
    }

    public override void StopTravel()
    {
        base.StopTravel();
        air.Lift = 0;
        air.Angles = Vector3.Zero;
        if (Table?.CardInTransit == this)
            Table.CardInTransit = null;
    }

    /// <summary>Moves the tile within its parent, until it lies flat there.</summary>
    /// <inheritdoc cref="GamePieceView.SetOff"/>
    public Tween Travel(TileWay way, Action? landed = null)
    {
        // The end of the last journey lets the tile down, but a carried one flies on from where it is.
        var isAloft = IsAloft || way.Height > 0;
        StopTravel();
        IsAloft = isAloft;
        Visual.Settle();
        EnableRaycasting(false);
        if (way.IsTransit)
            Table?.CardInTransit = this;
        var start = Node.Position;
        var startLift = Node.Lift;
        var startAngles = Node.Angles;
        var startScale = Node.Scale;
        // A tile is large for most of its way, whether it comes from the opponent or goes to him.
        var scaling = way.EndScale < startScale.X ? Ease.In : Ease.Out;
        return SetOff(this, Vector2.Distance(start, way.Target) + way.Height, way.Seconds, way.Delay, part =>
        {
            var left = 1 - Ease.Sine.InOut.At(part);
            var arc = part < 1 ? MathF.Sin(part * MathF.PI) : 0;
            Node.Position = new(float.Lerp(start.X, way.Target.X, way.CurveOfX.At(part)), float.Lerp(start.Y, way.Target.Y, way.CurveOfY.At(part)));
            Node.Lift = startLift * left;
            Node.Angles = startAngles * left;
            Node.Scale = Vector2.Lerp(startScale, new(way.EndScale), scaling.At(part));
            air.Lift = way.Height * arc;
            air.Angles = way.Sway * arc;
        }, landed);
    }

    private void ValidatePosition(TileViewsHolder holder, TileCell destination)
    {
        if (holder.CellAt(Node.CanvasPosition) == destination)
            return;
        LoggerController.Error($"tile {Node.Name} with origin {GetOrigin()} in rack was stuck during drag on another tile.");
        GameController.Instance.ReconnectForRefresh(fullRefresh: false);
    }
}

/// <summary>The way of a tile to a position in its parent. Each axis has a curve of its own, which bends the way.</summary>
public sealed record TileWay(Vector2 Target, double Seconds, Ease CurveOfX, Ease CurveOfY)
{
    public double Delay { get; init; }

    /// <summary>How far the tile is above its shadow at half time.</summary>
    public float Height { get; init; }

    /// <summary>The angles of the tile at half time.</summary>
    public Vector3 Sway { get; init; }

    public float EndScale { get; init; } = 1;

    /// <summary>The tile is the table's piece in transit, and no other takes a press meanwhile.</summary>
    public bool IsTransit { get; init; } = true;
}
