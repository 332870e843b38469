using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>Anchors its node's left and right side to the safe area, which on a desktop is the whole window.</summary>
[Element]
public sealed class SafeAreaAligner : Component
{
    protected override void OnCreated()
    {
        Node.AnchorMin = Node.AnchorMin with { X = 0 };
        Node.AnchorMax = Node.AnchorMax with { X = 1 };
    }
}
