using Engine;

namespace rummy.views;

/// <summary>The panel of one variant in the summary of a match's awards. No variant of this game has one.</summary>
[Element]
public abstract class PlayingVariantView : Component
{
    /// <param name="wasCancel">The match ended by a quit.</param>
    /// <param name="gap">The difference in points.</param>
    public abstract void SetData(bool wasCancel, int gap, int pt_worth, long total, int capping, bool win, bool PlayOnInit);
}
