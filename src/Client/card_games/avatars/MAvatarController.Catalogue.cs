using System.Text.Json;
using System.Text.Json.Nodes;
using common;
using common.models;
using common.utils;
using static common.models.MAvatarModel;

namespace cardGames;

// The chain that fills the catalogue: chances of bots, lists of bundles, the built-in bundle, the catalogues of the others.
public sealed partial class MAvatarController
{
    private const string BuiltInBundle = "1";
    private const string RemoteFolder = "AvatarBundles_2/";

    /// <summary>A remote catalogue that is on its way, or waits for those before it.</summary>
    private sealed class PendingCatalogue(BundleData bundle)
    {
        public BundleData Bundle => bundle;
        public bool HasEnded { get; set; }

        /// <summary>Null if the download failed.</summary>
        public JsonNode? Items { get; set; }

        /// <summary>Requests for items of this bundle.</summary>
        public Action? Waiting { get; set; }
    }

    private readonly List<BundleData> m_bundlesData = [];
    private readonly Dictionary<string, int> m_itemsBotPercentage = [];
    private readonly List<PendingCatalogue> pendingCatalogues = [];
    private readonly CensorshipEngine censorEngine = new(download: false);
    private Action<bool>? m_onLoadingComplete;

    /// <summary>True once the built-in items are in the catalogue. Those of the content host may still be on their way.</summary>
    public bool IsDoneLoading { get; private set; }

    /// <summary>True while catalogues of the content host are awaited.</summary>
    public bool IsAwaitingCatalogues => pendingCatalogues.Count > 0;

    /// <summary>Loads the catalogue and the list of unwanted words.</summary>
    /// <param name="onLoadingComplete">Is called once. It gets false if the built-in bundle can't be loaded; the next call tries again.</param>
    public void Init(Action<bool> onLoadingComplete)
    {
        if (IsDoneLoading)
        {
            onLoadingComplete(true);
            return;
        }
        var isLoading = m_onLoadingComplete != null;
        m_onLoadingComplete += onLoadingComplete;
        if (isLoading)
            return;
        CensorshipEngine.DownloadWords();
        LoadList("avatar_items_percent.json", CahceRefreshInterval.EveryDay, chances =>
        {
            m_itemsBotPercentage.Clear();
            foreach (var chance in EntriesOf(chances))
                m_itemsBotPercentage[chance.Text("id")] = chance.Int("botPercent");
            LoadBundleLists();
        });
    }

    /// <summary>True for the items of the built-in bundle.</summary>
    public bool IsItemInIgnoredBundles(MavatarItem item) => BundleOf(item.ID) == BuiltInBundle;

    private static string BundleOf(string itemId) => itemId.Split('_')[0];

    private static IEnumerable<JsonObject> EntriesOf(JsonNode? list) => (list as JsonArray ?? []).OfType<JsonObject>();

    private static BundleData ReadBundleData(JsonObject entry, bool local) =>
        new(entry.Text("id"), entry.Text("version"), entry.Text("imageVersion"), local, local ? "add" : entry.Text("action"));

    /// <param name="loaded">Gets null after a failure, which the asset manager has logged.</param>
    private void LoadList(string file, CahceRefreshInterval interval, Action<JsonNode?> loaded) => RemoteAssetManager.instance.LoadJSON(
        RemoteFolder + file,
        // The asset manager would call a second time after an error in the first call.
        (_, list) => Host.Guard(() => loaded(list), this, $"reading {file}"),
        interval);

    private void LoadBundleLists()
    {
        var local = EmbeddedFiles.ReadJson("avatar_local_bundles.json");
        if (local == null)
            LoggerController.Error("No local bundles file 'avatar_local_bundles.json' found in Resources.");
        m_bundlesData.Clear();
        m_bundlesData.AddRange(EntriesOf(local).Select(entry => ReadBundleData(entry, local: true)));
        LoadList("avatar_bundles_list.json", CahceRefreshInterval.EveryHour, list =>
        {
            foreach (var entry in EntriesOf(list))
                AddRemoteBundle(ReadBundleData(entry, local: false));
            LoadBundle(BuiltInBundle, FinishLoading);
        });
    }

    private void AddRemoteBundle(BundleData remote)
    {
        var catalogue = new PendingCatalogue(remote);
        pendingCatalogues.Add(catalogue);
        LoadList($"catalogue_{remote.Id}.json", CahceRefreshInterval.Always, items =>
        {
            catalogue.Items = items;
            catalogue.HasEnded = true;
            ApplyCatalogues();
        });
        var known = m_bundlesData.Find(bundle => bundle.Id == remote.Id);
        if (known != null && known.Version.ToIntOrDefault(0) >= remote.Version.ToIntOrDefault(0))
            return;
        m_bundlesData.RemoveAll(bundle => bundle == known);
        m_bundlesData.Add(remote);
    }

    private void FinishLoading()
    {
        IsDoneLoading = ParseBuiltInCatalogue();
        if (IsDoneLoading)
        {
            ApplyCatalogues();
        }
        else
        {
            // The next try asks for all catalogues again, so that they still apply after the built-in one.
            var dropped = pendingCatalogues.ToArray();
            pendingCatalogues.Clear();
            dropped.Each(catalogue => Host.Raise(catalogue.Waiting));
            DropBundle(BuiltInBundle);
        }
        var waiting = m_onLoadingComplete;
        m_onLoadingComplete = null;
        Host.Raise(waiting, IsDoneLoading);
    }

    private bool ParseBuiltInCatalogue()
    {
        if (!m_loadedBundles.TryGetValue(BuiltInBundle, out var builtIn))
            return false;
        try
        {
            ParseCatalogue(JsonNode.Parse(builtIn.AssetBundle.ReadText("catalogue")), BuiltInBundle, "add");
            return true;
        }
        catch (Exception e) when (e is JsonException or IOException or InvalidDataException)
        {
            LoggerController.Error($"The catalogue of the built-in avatar bundle can't be read. Install the game anew. {e.Message}");
            return false;
        }
    }

    /// <summary>Catalogues apply in the order of the bundle list, however they arrive: a "remove" must find its items.</summary>
    private void ApplyCatalogues()
    {
        while (IsDoneLoading && pendingCatalogues is [{ HasEnded: true } next, ..])
        {
            pendingCatalogues.RemoveAt(0);
            ParseCatalogue(next.Items, next.Bundle.Id, next.Bundle.Action);
            Host.Raise(next.Waiting);
        }
    }

    private void ParseCatalogue(JsonNode? entries, string bundleId, string action)
    {
        var items = EntriesOf(entries).Select(entry => AvatarCatalogueParser.ReadItem(entry, bundleId, m_itemsBotPercentage)).ToList();
        switch (action)
        {
            case "add":
                items.ForEach(Catalogue.AddItemToModel);
                break;
            case "remove":
                RemoveItems(items);
                break;
            case "replace":
                items.ForEach(ReplaceItem);
                break;
        }
    }

    private static void ReplaceItem(MavatarItem item)
    {
        var id = $"{BuiltInBundle}_{item.ID[(item.ID.IndexOf('_') + 1)..]}";
        if (Catalogue.GetItemByID(id) is { } old)
            Catalogue.RemoveItemFromModel(old);
        Catalogue.AddItemToModel(item with { ID = id });
    }

    private void RemoveItems(List<MavatarItem> items)
    {
        // All leave the catalogue first, so that none of them is picked in the place of another.
        items.ForEach(item => Catalogue.RemoveItemFromModel(Catalogue.GetItemByID(item.ID) ?? item));
        if (PlayersAvatar is not { } avatar)
            return;
        var worn = items.FindAll(item => item.ItemType != ItemType.Body && avatar[item.ItemType]?.ID == item.ID);
        worn.ForEach(item => TakeOffItem(avatar, item.ItemType));
        if (worn.Count > 0)
            SavePlayersAvatar(avatar);
    }

    private static void TakeOffItem(MAvatarModel avatar, ItemType type) => avatar[type] = type is ItemType.Face or ItemType.Hair or ItemType.Outfit
        ? Catalogue.GetRandomItem(avatar.Gender, type, isBot: false, botLevel: 1)
        : NoItem;
}
