using cardGames.views;
using common;
using common.models;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames;

// Instances of items. Each one holds its bundle until it is destroyed, so callers have nothing to give back.
public sealed partial class MAvatarController
{
    /// <summary>Opens an item's template below the parent, after loading its bundle if need be.</summary>
    /// <param name="onFinishLoad">
    /// Is called once; within this call if the bundle is loaded. It gets null if the item or its bundle can't be had, or if the
    /// parent has been destroyed by then.
    /// </param>
    public void GetPrefabByIDAsync(string id, Node parent, GenderType gender, Action<Node?> onFinishLoad, bool shopDisplay)
    {
        void Answer() => onFinishLoad(GetPrefabByIDLate(id, parent, gender, shopDisplay));
        var bundleId = BundleOf(id);
        if (bundleId == BuiltInBundle)
        {
            Answer();
        }
        else if (IsAwaited(bundleId))
        {
            // The login doesn't wait for the content host, so the first avatars are drawn before their items are known.
            waitingForItems += () => GetPrefabByIDAsync(id, parent, gender, onFinishLoad, shopDisplay);
        }
        else if (!m_bundlesData.Exists(bundle => bundle.Id == bundleId))
        {
            LoggerController.Error("Avatar Bundle was not found in Avatar List JSON: " + id);
            onFinishLoad(null);
        }
        else
        {
            LoadBundle(bundleId, Answer);
        }
    }

    /// <summary>Opens the template of an item whose bundle is loaded. Returns null if that can't be done.</summary>
    public Node? GetPrefabByIDLate(string id, Node? parent, GenderType gender, bool shopDisplay)
    {
        if (Catalogue.GetItemByID(id) is not { } item || !parent.IsAlive())
            return null;
        if (!m_loadedBundles.TryGetValue(BundleOf(id), out var bundle) || OpenTemplate(item, bundle, parent) is not { } instance)
        {
            LoggerController.Write("Can't find prefab with id: " + id);
            return null;
        }
        bundle.Instances++;
        instance.AtEnd(() => UnloadBundle(id, bundle));
        instance.Get<ItemView>()?.ShowPictureFor(gender, shopDisplay);
        return instance;
    }

    /// <summary>Like <see cref="GetPrefabByIDAsync"/>, for an item that the server has named.</summary>
    public void GetPrefabByInventoryID(int itemId, Node parent, GenderType gender, Action<Node?> onFinishLoad, bool shopDisplay)
    {
        if (Catalogue.GetClientIdFromItemId(itemId) is { } id)
        {
            GetPrefabByIDAsync(id, parent, gender, onFinishLoad, shopDisplay);
            return;
        }

        LoggerController.Error("Supplied InventoryID does not exist in client: " + itemId);
        onFinishLoad(null);
    }

    /// <summary>Opens what is drawn in the place of a missing item. Returns null for the types that an avatar can do without.</summary>
    public Node? GetDefaultPrefab(ItemType type, GenderType gender, Node parent) => type is ItemType.Body or ItemType.Face or ItemType.Hair or ItemType.Outfit
        ? Host.Templates.Open($"Default{(gender == GenderType.Male ? "Male" : "Female")}{type}", parent)
        : null;

    /// <summary>The art of a head ("Male_Thin_Light") or of a bust ("Male_Light"). Null if there is none.</summary>
    public string? GetStaticSprite(bool head, string id)
    {
        var art = $"avatar/{(head ? "head" : "bust")}/{id.Replace('_', '-').ToLowerInvariant()}";
        return Host.Pictures.Has(art) ? art : null;
    }

    public string GetDefaultBase() => "avatar/bust/male-light";

    private Node? OpenTemplate(MavatarItem item, AssetBundleWithVerison bundle, Node parent)
    {
        var name = item.TemplateName ?? "";
        try
        {
            if (bundle.Templates.TryGetValue(name, out var template))
                return template.Open(parent);
            if (bundle.AssetBundle.NameOf(name) is not { } file)
                return null;
            bundle.Templates[name] = template = Host.Templates.Find(Path.ChangeExtension(file, null));
            return template.Open(parent);
        }
        catch (Exception e) when (e is ContentException or ArgumentException or InvalidDataException)
        {
            LoggerController.Error($"The template '{name}' of the avatar item {item.ID} can't be opened: {e.Message}");
            return null;
        }
    }

    private void UnloadBundle(string id, AssetBundleWithVerison bundle)
    {
        bundle.Instances--;
        DropBundleIfUnused(BundleOf(id));
    }
}
