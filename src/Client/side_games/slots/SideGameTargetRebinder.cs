using Engine;

namespace sideGames;

/// <summary>Marks the place of the side games in the lobby. It has one child of its own, which keeps the pointer from the lobby; a machine is the second.</summary>
[Element]
public sealed class SideGameTargetRebinder : Component
{
    private readonly List<(Group Group, float Opacity)> hidden = [];

    /// <summary>The rest of the lobby, which a machine covers: it isn't drawn meanwhile, but lives on.</summary>
    public List<Node> covered = [];

    protected override void OnEnabled()
    {
        foreach (var group in covered.Select(node => node.GetOrAdd<Group>()))
        {
            hidden.Add((group, group.Opacity));
            group.Opacity = 0;
        }
    }

    protected override void OnDisabled()
    {
        foreach (var (group, opacity) in hidden)
            group.Opacity = opacity;
        hidden.Clear();
    }

    protected override void OnStarted()
    {
        SideGamesMain.Instance.Slot_target = Node;
        Node.Active = false;
    }

    /// <summary>A machine doesn't outlast the lobby in which it stands.</summary>
    protected override void OnDestroyed()
    {
        Singles.Find<SideGamesController>()?.ForceCloseSlot();
        if (Singles.Find<SideGamesMain>() is { } games && games.Slot_target == Node)
            games.Slot_target = null;
    }
}
