using Engine;

namespace sideGames;

/// <summary>Marks the place of the side games in the lobby. It has one child of its own, which keeps the pointer from the lobby; a machine is the second.</summary>
[Element]
public sealed class SideGameTargetRebinder : Component
{
    protected override void OnStarted()
    {
        SideGamesMain.Instance.Slot_target = Node;
        Node.Active = false;
    }

    /// <summary>A machine doesn't outlast the lobby in which it stands.</summary>
    protected override void OnDestroyed() => Singles.Find<SideGamesController>()?.ForceCloseSlot();
}
