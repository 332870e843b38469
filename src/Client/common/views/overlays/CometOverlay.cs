using System.Numerics;
using Engine;

namespace common;

/// <summary>Coins or gems on their way from one place of the screen to another, one after the other.</summary>
public sealed class CometOverlay : OverlayBase
{
    /// <summary>What flies; it fades at its goal.</summary>
    public Template comet = null!;

    public override int Depth => Depths.OverlayOverPopups;

    /// <summary>One has arrived.</summary>
    public event Action? CometArrived;

    /// <summary>For the layer: all have arrived.</summary>
    public Action? Comets_flight_done2 { get; set; }

    /// <param name="between_items_delay">Seconds from one to the next.</param>
    /// <param name="comet_scale_factor">How large each one swells on its way.</param>
    /// <param name="path_points">On the way, from the middle of the screen: 1 is its edge.</param>
    public void FlyComets(int num_objects, Node start_object, Node target_object, double between_items_delay = .15, double flight_time = .75,
        float comet_scale_factor = 2, string art = "icon-coin", Action? CometsFlightDone = null, params Vector2[] path_points)
    {
        var middle = Host.Root.Size / 2;
        Vector2[] way = [.. path_points.Select(point => middle + middle * point), MiddleOf(target_object)];
        this.Sequence(flight =>
        {
            for (var i = 0; i < num_objects; i++)
                Launch(flight, art, i * between_items_delay, MiddleOf(start_object), way, flight_time, comet_scale_factor);
        }).Then(() =>
        {
            Host.Raise(CometsFlightDone);
            Host.Raise(Comets_flight_done2);
            m_manager?.HideOverlay(this);
        });
    }

    private static Vector2 MiddleOf(Node node) => node.ToCanvas(node.Size / 2);

    private void Launch(Sequence flight, string art, double start, Vector2 from, Vector2[] way, double time, float swollen)
    {
        var flying = comet.Open(Node);
        flying.GetBelow<Picture>()!.Art = art;
        flying.CanvasPosition = from;
        flying.Scale = new(0);
        flight.Insert(start, flying.FlyAlong(Route.Smooth(way), time, Ease.InOut));
        flight.Insert(start, flying.ScaleTo(swollen, time / 2, Ease.Out));
        flight.Insert(start + time / 2, flying.ScaleTo(1, time / 2, Ease.In));
        flight.Call(start + time, () =>
        {
            flying.Active = false;
            Host.Raise(CometArrived);
        });
    }
}
