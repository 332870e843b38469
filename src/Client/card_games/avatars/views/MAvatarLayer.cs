using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>Shows one item of an avatar. It also works alone, as in the cells of the avatar creator.</summary>
[Element]
public abstract class MAvatarLayer : Component
{
    private const string LoadingAnimation = "DownloadingBundleAnimation";

    private readonly List<Node> shown = [];
    private int latestRequest;

    protected MAvatarLayer() => AtEnd(() => shown.ForEach(node => node.Destroy()));

    /// <summary>Takes the item away. What is still on its way will be dropped.</summary>
    protected void Clear()
    {
        latestRequest++;
        foreach (var node in shown.Where(node => node.IsAlive()))
        {
            // It lives until the end of the step, so a redraw that wears the item again finds its bundle still loaded.
            node.Detach();
            node.Destroy();
        }
        shown.Clear();
        Node.Find(LoadingAnimation)?.Active = false;
    }

    /// <summary>Shows the item, or the default of its type if it can't be had. Call <see cref="Clear"/> first.</summary>
    /// <param name="arrange">Gets the instance, within this call or later.</param>
    /// <param name="onMissing">Is called instead if there is nothing to show.</param>
    protected void Load(string? id, ItemType type, GenderType gender, Action<Node>? arrange = null, Action? onMissing = null)
    {
        var request = latestRequest;
        var avatars = MAvatarController.Instance;
        var parentAvatar = Node.GetAbove<MAvatarView>();
        var downloading = parentAvatar == null ? Node.Find(LoadingAnimation) : null;
        parentAvatar?.AvatarLoadedAssetsCounter(-1);
        downloading?.Active = true;
        if (string.IsNullOrEmpty(id))
            Finish(null);
        else
            avatars.GetPrefabByIDAsync(id, Node, gender, Finish, shopDisplay: false);

        void Finish(Node? instance)
        {
            if (parentAvatar.IsAlive())
                parentAvatar.AvatarLoadedAssetsCounter(+1);
            if (request != latestRequest || !this.IsAlive())
            {
                instance?.Detach();
                instance?.Destroy();
                return;
            }
            downloading?.Active = false;
            instance ??= avatars.GetDefaultPrefab(type, gender, Node);
            if (instance == null)
            {
                onMissing?.Invoke();
                return;
            }
            shown.Add(instance);
            arrange?.Invoke(instance);
        }
    }

    /// <summary>Moves a part of the item to another place in the drawing order. It still leaves with the item.</summary>
    protected void MoveTo(Node holder, Node part)
    {
        holder.Attach(part);
        shown.Add(part);
    }
}
