using Engine;

namespace rummy.views.popups;

/// <summary>Explains the popup of a timed event, above it.</summary>
[Element]
public sealed class TopicalPopupFirstTime : Component
{
    public void Close() => Node.Destroy();
}
