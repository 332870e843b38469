using Engine;

namespace common;

public static class ViewUtils
{
    /// <summary>Puts all particles below the node behind the popups, also those that are hidden now.</summary>
    public static void LowerParticles(Node root) => root.AllBelow<Particles>().ToList().ForEach(particles => particles.Node.GetOrAdd<Canvas>().Order = 1);

    /// <summary>Dims the text of a button that can't be used, or brings it back.</summary>
    public static void EnableDisableButtonText(Button? button) => button?.Node.FindDeepChildTmp()?.Opacity = button.Reacts ? 1 : .5f;
}

public static class AnimatorExtension
{
    /// <summary>For screens from the content host, whose clips are not known beforehand.</summary>
    public static bool HasParameterOfType(this Animator? animator, string name, ParameterKind type) => animator != null && animator.Has(name, type);
}
