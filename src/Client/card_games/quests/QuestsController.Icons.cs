using cardGames.quests.models;
using common;
using Engine;

namespace cardGames.quests;

// The pictures of boost quests come from the content host.
public partial class QuestsController
{
    private const string IconsVersion = "-1";

    private readonly Dictionary<int, QuestBoostSprites> questBoostSpritesMap = [];

    /// <summary>The bundles of which this controller holds a share.</summary>
    private readonly Dictionary<string, Bundle> heldBundles = [];

    /// <summary>The art of the bags, by their ids.</summary>
    public IReadOnlyList<string> QuestBoostLevelImages { get; } = ["quest-bag-1", "quest-bag-2", "quest-bag-3"];

    /// <summary>The tags of boosts, by the level of their bag.</summary>
    public IReadOnlyList<string> QuestBoostTagLevelImages { get; } = ["tag-green", "tag-sea", "tag-wine"];

    public string GetQuestBoostIcon_Ingame(int questId) => IconOf(questId, icons => icons.Ingame, "icon-quest");

    public string GetQuestBoostIcon_Lobby(int questId) => IconOf(questId, icons => icons.Lobby, "icon-quest");

    public string GetQuestBoostIcon_Footer(int questId) => IconOf(questId, icons => icons.Footer, "icon-quest");

    /// <summary>Takes a quest's pictures from a bundle: the first for lobby, footer and end screen, the second for the table.</summary>
    public void LoadBundle(Bundle bundle, int questId, Action? onComplete)
    {
        var art = bundle.Files.Where(file => file.StartsWith("art/", StringComparison.Ordinal)).Select(file => bundle.NameOf(file)!).ToList();
        if (art is [var first, var second, ..])
            questBoostSpritesMap[questId] = new(Lobby: first, Footer: first, Ingame: second, Endgame: first);
        else
            LoggerController.Error($"The {bundle} has {art.Count} pictures, and a boost quest needs two.");
        onComplete?.Invoke();
    }

    /// <summary>The end of a session unloads all bundles, and with them their pictures.</summary>
    private string IconOf(int questId, Func<QuestBoostSprites, string> choose, string otherwise) =>
        questBoostSpritesMap.TryGetValue(questId, out var icons) && Host.Pictures.Has(choose(icons)) ? choose(icons) : otherwise;

    /// <summary>Tells the listeners of the quest once its icons are there or have failed.</summary>
    private void LoadIcons(Quest quest)
    {
        if (quest.QuestBoostAssetBundle is not { Length: > 0 } path)
        {
            RaiseDataReceived();
            return;
        }
        var assets = RemoteAssetManager.instance;
        assets.LoadBundle(assets.CdnBase, path, IconsVersion, (bundle, error) =>
        {
            if (bundle == null)
            {
                LoggerController.Error($"The icons of quest {quest.QuestId} can't be loaded: {error}");
                RaiseDataReceived();
                return;
            }
            LoadBundle(bundle, quest.QuestId, RaiseDataReceived);
            // One share serves all quests.
            var first = assets.GetLoadedBundle(path)!;
            if (heldBundles.GetValueOrDefault(path) == first)
                assets.UnloadBundle(path, unloadAllLoadedObjects: false);
            heldBundles[path] = first;
        });
    }
}

/// <summary>The art of a boost quest's icon in each place.</summary>
public sealed record QuestBoostSprites(string Lobby, string Footer, string Ingame, string Endgame);
