using Engine;

namespace sideGames;

/// <summary>Marks the place of the side games in the lobby. It has one child of its own, which keeps the pointer from the lobby; a machine is the second.</summary>
[Element]
public sealed class SideGameTargetRebinder : Component
{
    /// <summary>The rest of the lobby, which a machine covers: it isn't drawn meanwhile, but lives on.</summary>
    public List<Node> covered = [];

    protected override void OnEnabled() => ShowCovered(false);

    protected override void OnDisabled() => ShowCovered(true);

    protected override void OnStarted()
    {
        SideGamesMain.Instance.Slot_target = Node;
        Node.Active = false;
    }

    private void ShowCovered(bool isShown) => covered.ForEach(node => node.GetOrAdd<Group>().Opacity = isShown ? 1 : 0);

    /// <summary>A machine doesn't outlast the lobby in which it stands.</summary>
    protected override void OnDestroyed() => Singles.Find<SideGamesController>()?.ForceCloseSlot();
}
