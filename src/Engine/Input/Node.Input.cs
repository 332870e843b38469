using System.Numerics;

namespace Engine;

public sealed partial class Node
{
    /// <summary>Whether the groups above let controls react. Controls ask; the pointer finds them in any case.</summary>
    public bool Reacts
    {
        get
        {
            for (var node = this; node != null; node = node.Parent)
            {
                if (Input.Running<Group>(node) is not { } group)
                    continue;
                if (!group.Reacts)
                    return false;
                if (group.IgnoresGroups)
                    return true;
            }
            return true;
        }
    }

    /// <summary>Where the middle of the node's rectangle is on the canvas.</summary>
    public Vector2 Middle => ToCanvas(Size / 2);
}
