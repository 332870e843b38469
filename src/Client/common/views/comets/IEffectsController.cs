using System.Collections;
using Engine;

namespace common;

/// <summary>What a <see cref="CometEffectsController"/> needs from the view that uses it.</summary>
public interface IEffectsController
{
    /// <summary>The layer on which the coins fly.</summary>
    Node _container { get; }

    Routine StartRoutine(IEnumerator routine);

    void StopRoutine(Routine handle);

    /// <summary>Returns null for an unknown name.</summary>
    CometTrail? GetTrailTemplate(string templateName);
}
