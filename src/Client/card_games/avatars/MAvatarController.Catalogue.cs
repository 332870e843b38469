using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using common;
using common.models;
using common.utils;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames;

// The built-in items are all that a login needs. Those of the content host, and the chances of bots, come when they come.
public sealed partial class MAvatarController
{
    private const string BuiltInBundle = "1";
    private const string RemoteFolder = "AvatarBundles_2/";

    /// <summary>In seconds. The content host's list may name a newer bundle in place of the built-in one.</summary>
    private const double LongestWaitForList = 3;

    /// <summary>The catalogue of a bundle on the content host.</summary>
    private sealed class RemoteCatalogue(BundleData bundle)
    {
        public BundleData Bundle => bundle;

        /// <summary>True until it has come or has failed once: nobody waits longer for its items.</summary>
        public bool IsAwaited { get; set; } = true;

        /// <summary>Null until it has come.</summary>
        public JsonNode? Items { get; set; }
    }

    private readonly List<BundleData> m_bundlesData = [];
    private readonly Dictionary<string, int> m_itemsBotPercentage = [];

    /// <summary>In the order of the content host's list.</summary>
    private readonly List<RemoteCatalogue> remoteCatalogues = [];
    private readonly CensorshipEngine censorEngine = new(owner: null);
    private bool hasAskedContentHost;
    private bool isAwaitingList;
    private Action<bool>? m_onLoadingComplete;

    /// <summary>Requests for items that aren't known yet. All of them ask again whenever something has come.</summary>
    private Action? waitingForItems;

    /// <summary>True once the built-in items are in the catalogue. Those of the content host may still be on their way.</summary>
    public bool IsDoneLoading { get; private set; }

    /// <summary>True while catalogues of the content host are awaited.</summary>
    public bool IsAwaitingCatalogues => isAwaitingList || remoteCatalogues.Exists(catalogue => catalogue.IsAwaited);

    /// <summary>Loads the built-in items, and begins to load what the content host has: its items, the chances of bots and the list of unwanted words.</summary>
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
        if (!hasAskedContentHost)
        {
            hasAskedContentHost = true;
            ReadLocalBundleList();
            AskContentHost();
        }
        Run(LoadBuiltInItems());
    }

    /// <summary>True for the items of the built-in bundle.</summary>
    public bool IsItemInIgnoredBundles(MavatarItem item) => BundleOf(item.ID) == BuiltInBundle;

    private static string BundleOf(string itemId) => itemId.Split('_')[0];

    private static IEnumerable<JsonObject> EntriesOf(JsonNode? list) => (list as JsonArray ?? []).OfType<JsonObject>();

    private static BundleData ReadBundleData(JsonObject entry, bool local) =>
        new(entry.Text("id"), entry.Text("version"), entry.Text("imageVersion"), local, local ? "add" : entry.Text("action"));

    private void ReadLocalBundleList()
    {
        var local = EmbeddedFiles.ReadJson("avatar_local_bundles.json");
        if (local == null)
            LoggerController.Error("No local bundles file 'avatar_local_bundles.json' found in Resources.");
        m_bundlesData.AddRange(EntriesOf(local).Select(entry => ReadBundleData(entry, local: true)));
    }

    private void AskContentHost()
    {
        CensorshipEngine.DownloadWords(owner: this);
        LoadList("avatar_items_percent.json", CahceRefreshInterval.EveryDay, TakeBotChances);
        isAwaitingList = true;
        LoadList("avatar_bundles_list.json", CahceRefreshInterval.EveryHour, list =>
        {
            EntriesOf(list).Select(entry => ReadBundleData(entry, local: false)).ToList().ForEach(AddRemoteBundle);
            EndWaitForList();
        }, EndWaitForList);
    }

    private IEnumerator LoadBuiltInItems()
    {
        var end = Host.Time.Real + LongestWaitForList;
        yield return Wait.While(() => isAwaitingList && Host.Time.Real < end);
        LoadBundle(BuiltInBundle, FinishLoading);
    }

    private void LoadList(string file, CahceRefreshInterval interval, Action<JsonNode> loaded, Action? failed = null) =>
        RemoteAssetManager.instance.LoadInBackground(RemoteFolder + file, interval, owner: this, loaded, failed);

    private void TakeBotChances(JsonNode chances)
    {
        foreach (var chance in EntriesOf(chances))
            m_itemsBotPercentage[chance.Text("id")] = chance.Int("botPercent");
        foreach (var item in Catalogue.AllAvatarData.Values)
            item.BotRandomPercentage = m_itemsBotPercentage.GetValueOrDefault(item.InventoryID ?? "");
    }

    private void EndWaitForList()
    {
        isAwaitingList = false;
        AskAgainForItems();
    }

    private void AddRemoteBundle(BundleData remote)
    {
        var catalogue = new RemoteCatalogue(remote);
        remoteCatalogues.Add(catalogue);
        LoadList($"catalogue_{remote.Id}.json", CahceRefreshInterval.Always, items =>
        {
            catalogue.Items = items;
            ApplyCatalogues(catalogue);
            EndWait();
        }, EndWait);
        var known = m_bundlesData.Find(bundle => bundle.Id == remote.Id);
        if (known != null && known.Version.ToIntOrDefault(0) >= remote.Version.ToIntOrDefault(0))
            return;
        m_bundlesData.RemoveAll(bundle => bundle == known);
        m_bundlesData.Add(remote);

        void EndWait()
        {
            catalogue.IsAwaited = false;
            AskAgainForItems();
        }
    }

    /// <summary>True while an item of this bundle may still become known.</summary>
    private bool IsAwaited(string bundleId) =>
        m_onLoadingComplete != null || isAwaitingList || remoteCatalogues.Exists(catalogue => catalogue.IsAwaited && catalogue.Bundle.Id == bundleId);

    private void AskAgainForItems()
    {
        var waiting = waitingForItems;
        waitingForItems = null;
        Host.Raise(waiting);
    }

    private void FinishLoading()
    {
        IsDoneLoading = ParseBuiltInCatalogue();
        if (!IsDoneLoading)
        {
            DropBundle(BuiltInBundle);
            if (m_bundlesData.RemoveAll(bundle => bundle is { Id: BuiltInBundle, IsLocal: false }) > 0)
            {
                // The program's own is still there.
                ReadLocalBundleList();
                LoadBundle(BuiltInBundle, FinishLoading);
                return;
            }
        }
        else if (remoteCatalogues.Count > 0)
            ApplyCatalogues(remoteCatalogues[0]);
        var waiting = m_onLoadingComplete;
        m_onLoadingComplete = null;
        AskAgainForItems();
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
            LoggerController.Error($"The catalogue of the avatar bundle '{BuiltInBundle}' can't be read. If the game starts without faces, install it anew. {e.Message}");
            return false;
        }
    }

    /// <summary>Applies a catalogue, and those behind it in the list once more: a "remove" must find its items, however late they have come.</summary>
    private void ApplyCatalogues(RemoteCatalogue first)
    {
        if (!IsDoneLoading)
            return;
        foreach (var catalogue in remoteCatalogues.SkipWhile(catalogue => catalogue != first).Where(catalogue => catalogue.Items != null))
            ParseCatalogue(catalogue.Items, catalogue.Bundle.Id, catalogue.Bundle.Action);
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
