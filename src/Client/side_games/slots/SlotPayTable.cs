using Engine;

namespace sideGames;

/// <summary>The panel with what the symbols pay. While it is open, the machine can't be started.</summary>
[Element]
public sealed class SlotPayTable : Component
{
    public void Open() => Node.Active = true;

    public void Close() => Node.Active = false;
}
