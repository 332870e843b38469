using common;
using Engine;

namespace rummy.views;

/// <summary>Explains the choice at the opening card.</summary>
public sealed class PassTutorialOverlay : Component
{
    /// <param name="isNew">Chooses between the two versions of the lesson.</param>
    /// <returns>Null if the overlay can't be opened.</returns>
    public static PassTutorialOverlay? Open(bool isNew, PassKnockButtonView passKnockButton) => NotBuilt.YetReturns<PassTutorialOverlay?>(null);

    public void AnimateMaskIn() => NotBuilt.Yet();

    public void Hide() => NotBuilt.Yet();
}
