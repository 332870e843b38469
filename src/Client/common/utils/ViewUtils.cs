using Engine;

namespace common;

public static class ViewUtils
{
    /// <summary>Dims the text of a button that can't be used, or brings it back.</summary>
    public static void EnableDisableButtonText(Button? button) => button?.Node.FindDeepChildTmp()?.Opacity = button.Reacts ? 1 : .5f;
}

public static class AnimatorExtension
{
    /// <summary>For screens from the content host, whose clips are not known beforehand.</summary>
    public static bool HasParameterOfType(this Animator? animator, string name, ParameterKind type) => animator != null && animator.Has(name, type);
}
