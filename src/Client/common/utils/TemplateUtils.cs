using Engine;

namespace common;

/// <summary>
/// Brings the drawing orders of a branch into those of the screen that shows it. What has an order is a <see cref="Canvas"/>
/// or an emitter of particles, which gets one beside it.
/// </summary>
public static class TemplateUtils
{
    private const int Highest = 32767;
    private const int HighestShifted = 100;
    private const int Beyond = 70000;

    public static string GetObjectPath(Node obj) => (obj.Parent == null || obj.IsSceneRoot ? "" : GetObjectPath(obj.Parent)) + "/" + obj.Name;

    public static void SetExactSortingOffset(Node parent, int sortingLayer) => OrdersBelow(parent).Each(canvas => canvas.Order = sortingLayer);

    /// <param name="withLimitation">Leaves the top node alone if its order is high, as all below it in any case.</param>
    public static void SetSortingOffset(Node parent, int sortOffset, bool withLimitation)
    {
        foreach (var canvas in OrdersBelow(parent))
        {
            if (canvas.Order <= HighestShifted || (canvas.Node == parent && !withLimitation))
                canvas.Order += sortOffset;
        }
    }

    /// <summary>On all nodes of the name, canvases get the value and particles are moved by it.</summary>
    public static void ResetSortingOrderToOriginal(Node parent, string name, int sortOffset)
    {
        foreach (var canvas in OrdersBelow(parent).Where(canvas => canvas.Node.Name == name))
            canvas.Order = (IsEmitter(canvas.Node) ? canvas.Order : 0) + sortOffset;
    }

    /// <summary>Shifts the whole branch so that its lowest visible part gets this order.</summary>
    public static void SetMinimumSortingOrder(Node parent, int minimumLayerOrder)
    {
        var all = OrdersBelow(parent);
        Shift(all, minimumLayerOrder - all.Where(canvas => canvas.Node.IsActive).Select(canvas => canvas.Order).Append(Beyond).Min());
    }

    /// <summary>Shifts the whole branch so that its highest visible part gets this order.</summary>
    public static void SetMaximumSortingOrder(Node parent, int maximumLayerOrder)
    {
        var all = OrdersBelow(parent);
        Shift(all, maximumLayerOrder - all.Where(canvas => canvas.Node.IsActive).Select(canvas => canvas.Order).Append(-Beyond).Max());
    }

    public static void RaiseAllSortingLayersByAmount(Node parent, int amount, bool includeInactive)
    {
        foreach (var canvas in OrdersBelow(parent).Where(canvas => includeInactive || canvas.Node.IsActive))
        {
            var order = canvas.Order + amount;
            if (order > Highest)
                LoggerController.Warning($"The drawing order {order} of {canvas.Node.Name} is above {Highest}, which it gets instead.");
            canvas.Order = Math.Min(order, Highest);
        }
    }

    /// <summary>Makes a still picture of a branch.</summary>
    public static void DisableAnimations(Node parent)
    {
        parent.AllBelow<Animator>().Each(animator => animator.Enabled = false);
        parent.AllBelow<Particles>().Each(particles => particles.Node.Active = false);
    }

    private static bool IsEmitter(Node node) => node.Visual is Particles;

    private static void Shift(List<Canvas> canvases, int by) => canvases.ForEach(canvas => canvas.Order += by);

    private static List<Canvas> OrdersBelow(Node parent)
    {
        foreach (var particles in parent.AllBelow<Particles>().ToArray())
            particles.Node.GetOrAdd<Canvas>();
        return [.. parent.AllBelow<Canvas>()];
    }
}
