using common;
using Engine;

namespace rummy.views;

/// <summary>Keeps the lobby's right column from overflowing: a large banner pushes small ones out.</summary>
[Element]
public sealed class LobbyRightPanelPriority : Component
{
    private const int Slots = 6;
    private const int Largest = 7;
    private const int SinglesBesideLarge = 2;

    private int counterAllBanners;

    public Node LR2 = null!;
    public Node LR3 = null!;
    public Node LR4 = null!;
    public Node LR5 = null!;
    public Node LR6 = null!;
    public Node LR7 = null!;

    private Node[] SingleLRs => [LR2, LR3, LR4, LR5];

    /// <summary>Each slot calls it once it knows whether it has a banner. Nothing is decided until all six have.</summary>
    public void OnBannersActivated()
    {
        if (++counterAllBanners >= Slots && (LR7.Active || LR6.Active))
            SetPriority(LR7.Active ? Largest : Largest - 1);
    }

    public void SetPriority(int activatedLargeLR)
    {
        if (activatedLargeLR == Largest)
        {
            LR6.Active = false;
            if (Array.Find([LR3, LR4, LR2], slot => slot.Active) is { } kept)
                SingleLRs.Each(slot => slot.Active = slot == kept);
            return;
        }
        foreach (var slot in (Node[])[LR5, LR2])
        {
            if (singleBannerCount() > SinglesBesideLarge)
                slot.Active = false;
        }
    }

    public int singleBannerCount() => SingleLRs.Count(slot => slot.Active);
}
