using System.Collections;
using cardGames;
using Engine;
using rummy.utils;

namespace rummy.views;

/// <summary>A panel of the table's strip that opens for some seconds. Its clips wait for the triggers "Anim_In" and "Anim_Out".</summary>
public abstract class OpeningStripPanel : Component
{
    private const double OpenSeconds = 5;

    private Routine? opening;

    private Animator Animator => Node.Get<Animator>()!;

    public void ShowAndHideTooltip() => ShowAndHideTooltip(secondsBefore: 0);

    public void ShowTooltip()
    {
        Animator.ClearTrigger("Anim_Out");
        Animator.SetTrigger("Anim_In");
    }

    public void HideTooltip()
    {
        Animator.ClearTrigger("Anim_In");
        Animator.SetTrigger("Anim_Out");
    }

    /// <summary>The clips call it whenever the panel begins to open or to close.</summary>
    public void PlayFlip() => CardGamesSoundsController.Instance.PlayPanelFlip();

    public void CloseIfOpen()
    {
        opening?.Stop();
        HideTooltip();
    }

    protected void ShowAndHideTooltip(double secondsBefore)
    {
        opening?.Stop();
        if (Node.IsActive)
            opening = Run(ShowForAWhile(secondsBefore));
    }

    private IEnumerator ShowForAWhile(double secondsBefore)
    {
        // Another panel that unfolds together with the strip closes this one in the next step, and then nobody should see or hear it open.
        yield return Wait.Step;
        yield return AsyncSceneLoader.UntilSceneIsSeen;
        if (secondsBefore > 0)
            yield return Wait.Seconds(secondsBefore, Clock.Real);
        ShowTooltip();
        yield return Wait.Seconds(OpenSeconds);
        HideTooltip();
    }
}
