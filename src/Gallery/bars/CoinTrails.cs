/*
 * Acts as the host of a CometEffectsController, which gets its container, routines and trail
 * templates from this component. Every pattern flies once at the start, and Fly can repeat one by
 * name.
 */
using System.Collections;
using common;
using Engine;

namespace Gallery.bars;

/// <summary>Flies the trails whose patterns lie below it, and counts what arrives.</summary>
[Element]
public sealed class CoinTrails : Component, IEffectsController
{
    private CometEffectsController effects = null!;
    private int arrived;

    public Node Patterns { get; set; } = null!;
    public Node Balance { get; set; } = null!;

    public Node _container => Node;

    public Routine StartRoutine(IEnumerator routine) => Run(routine);

    public void StopRoutine(Routine handle) => handle.Stop();

    /// <summary>
    /// The first pattern with the name wins; null if there is none.
    /// </summary>
    public CometTrail? GetTrailTemplate(string templateName) => Patterns.AllBelow<CometTrail>().FirstOrDefault(trail => trail.templateName == templateName);

    public void Fly(string name) => effects.CreateTrail(name, onUnitReached: Count, onTrailComplete: () => Balance.PunchScale(.15f, .3));

    public void StopAll() => effects.DesroyAllEffects();

    protected override void OnStarted()
    {
        // Fly and StopAll use this controller, so they work only after the start.
        effects = new(this);
        foreach (var pattern in Patterns.AllBelow<CometTrail>())
            Fly(pattern.templateName);
    }

    /// <summary>
    /// The count runs on over all trails.
    /// </summary>
    private void Count() => Balance.GetBelow<Text>()!.Content = $"{++arrived}";
}
