/*
 * Writes OrderInLayer to the canvas of each target when SetOrderInLayer is called, so a later
 * change of either property needs another call.
 */
using common;
using Engine;

namespace cardGames.views;

/// <summary>Gives several parts of a template one drawing order.</summary>
[Element]
public sealed class MAvatarLayerSetter : Component
{
    public List<Node> Targets { get; set; } = [];
    public int OrderInLayer { get; set; } = 1;

    public void SetOrderInLayer()
    {
        foreach (var target in Targets)
        {
            // Particles may lack a canvas and get one here; other targets must bring their own.
            if (target.Get<Canvas>() != null || target.Visual is Particles)
                target.GetOrAdd<Canvas>().Order = OrderInLayer;
            else
                LoggerController.Error($"No canvas, portrait or particle renderer found on object - {target}");
        }
    }
}
