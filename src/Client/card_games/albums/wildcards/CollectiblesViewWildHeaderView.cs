using Engine;

namespace common.collectibles;

/// <summary>Says which cards the chosen wild card can replace.</summary>
[Element]
public sealed class CollectiblesViewWildHeaderView : Component
{
    public Picture wildcardImage = null!;
    public Text wildcardLimitText = null!;

    public void Init(int wildcardItemIndex)
    {
        if (wildcardItemIndex is < 0 or >= WildHeaderDisplayData.Count)
        {
            LoggerController.Error("Received invalid wildcard item index: " + wildcardItemIndex, LoggerController.Module.Comm);
            return;
        }
        wildcardImage.Art = WildHeaderDisplayData.ArtOf(wildcardItemIndex);
        wildcardLimitText.Content = $"Unlock <color=#ffcb51>{WildHeaderDisplayData.LimitOf(wildcardItemIndex)}</color> card";
    }
}

/// <summary>The glow around the album while a wild card is being placed.</summary>
[Element]
public sealed class WildCardGlowScript : Component
{
    public Picture frameImage = null!;

    public void StartGlow(int index)
    {
        frameImage.Art = WildHeaderDisplayData.GlowOf(index);
        Node.Active = true;
    }

    public void EndGlow() => Node.Active = false;
}
