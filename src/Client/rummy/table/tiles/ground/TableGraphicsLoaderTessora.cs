using common;
using Engine;
using rummy.models;
using Velmora.Bits.SharedAssets;

namespace rummy.controllers;

/// <summary>
/// Fetches the room and the felt of a tile match's world. The way to the table waits for it, but not for long: what comes later is for
/// the next match. The bundle of the last world is kept for that too, and given back when another world is asked for.
/// </summary>
public sealed class TableGraphicsLoaderTessora : TableGraphicsLoader
{
    private const double LongestDownload = 5;

    /// <summary>It has no bundle: its room and felt are the table's own.</summary>
    private const string FirstWorld = "1";

    /// <summary>The match whose load has not been reported yet.</summary>
    private IRummyMatch? awaited;
    private Routine? download;

    /// <summary>The one on its way; null if there is none.</summary>
    private string? downloadedBundle;
    private double downloadBegan;
    private Engine.Timer? timeLimit;
    private string? heldBundle;

    /// <summary>The room around the table; null for the table's own. The felt is <see cref="TableGraphicsLoader.Loaded_table"/>.</summary>
    public Template? LoadedBackground { get; private set; }

    public override bool IsLoading => awaited != null;

    private static RemoteAssetManager Assets => RemoteAssetManager.instance;

    /// <returns>Empty for a kind of table that has no world.</returns>
    public static string GetWorldID(RummySitAndGoMatch match) => (match.Variant, match.SubVariant) switch
    {
        (Variant.KalookiClassicJokers8, SubVariant.Regular) => "jokers",
        (Variant.KalookiClassicJokers8, SubVariant.C4P) => "jokers_wild",
        (Variant.KalookiClassicJokers8, SubVariant.C4P_2) => "jokers_wilder",
        (Variant.KalookiClassic, _) => match.World_id ?? "",
        _ => "",
    };

    /// <summary>Reports exactly once. A load that is still running reports its failure first.</summary>
    public override void LoadTableSprites(IRummyMatch match)
    {
        Report(loaded: false);
        ClearLoadedTable();
        awaited = match;
        var worldId = match is RummySitAndGoMatch { World_id: not (null or FirstWorld) } table ? GetWorldID(table) : "";
        if (worldId == "")
        {
            GiveBundleBack();
            Report(loaded: false);
            return;
        }
        try
        {
            LoadWorld(worldId, version: LocalDataController.instance.GetSetting("TableVersion_" + GetTableSpriteKey(match), ""));
        }
        catch (Exception e)
        {
            Fail("Exception when Loading bundle: " + e.Message);
        }
    }

    public override void ClearLoadedTable()
    {
        base.ClearLoadedTable();
        LoadedBackground = null;
    }

    private void LoadWorld(string worldId, string version)
    {
        var bundleName = $"world_{worldId}_platform_{StateController.Instance.GetPlatformCode()}{version}.bundle";
        if (Assets.IsBundleLoaded(bundleName) && Assets.GetLoadedBundle(bundleName) is { } held)
        {
            LoadTableGraphics(held, worldId);
            return;
        }
        GiveBundleBack();
        if (downloadedBundle != bundleName)
            Download(bundleName, worldId);
        var patience = downloadBegan + LongestDownload - Host.Time.Real;
        if (patience <= 0)
        {
            // The player has waited for this download before an earlier match.
            Report(loaded: false);
            return;
        }
        PopupManager.Instance.ShowWaitingIndication(this, true);
        timeLimit = Delay(patience, () => Fail($"Error Loading bundle: {bundleName} has not come within {LongestDownload} seconds."), Clock.Real);
    }

    private void Download(string bundleName, string worldId)
    {
        download?.Stop();
        download = Run(Assets.LoadAssetBundle(Assets.CdnBase + MultiAppManager.GetCDNWithBaseURL("Worlds/"), bundleName, version: "-1", (bundle, error) =>
        {
            downloadedBundle = null;
            if (bundle == null)
            {
                Fail("Error Loading bundle: " + error);
                return;
            }
            heldBundle = bundleName;
            Assets.AddToLoaded(bundle, bundleName);
            // A match that has begun without it keeps its looks.
            if (IsLoading)
                LoadTableGraphics(bundle, worldId);
        }));
        downloadedBundle = bundleName;
        downloadBegan = Host.Time.Real;
    }

    /// <summary>A bundle that lacks one of its two parts still counts as loaded.</summary>
    private void LoadTableGraphics(Bundle bundle, string worldId)
    {
        LoadedBackground = FindRoom(bundle, "World Tessora " + worldId);
        if (bundle.NameOf("GameBG World Tessora " + worldId) is { } felt)
            SetTablePicture(Path.ChangeExtension(felt, null));
        else
            LoggerController.Error("Couldn't find material in bundle");
        Report(loaded: true);
    }

    private Template? FindRoom(Bundle bundle, string name)
    {
        try
        {
            var room = bundle.TemplateOf(bundle.Find(name) ?? throw new FileNotFoundException($"{bundle} has no template '{name}'."), Host);
            // A template's mistakes show only when it is opened, which would be in the middle of the table's scene.
            room.Inspect(node => node.Name);
            return room;
        }
        catch (Exception e)
        {
            LoggerController.Error("Couldn't find prefab in bundle: " + e.Message);
            return null;
        }
    }

    private void GiveBundleBack()
    {
        if (heldBundle != null)
            Assets.UnloadBundle(heldBundle, unloadAllLoadedObjects: true);
        heldBundle = null;
    }

    private void Fail(string error)
    {
        LoggerController.Error(error);
        Report(loaded: false);
    }

    private void Report(bool loaded)
    {
        if (awaited is not { } match)
            return;
        awaited = null;
        if (timeLimit != null)
        {
            timeLimit.Cancel();
            timeLimit = null;
            PopupManager.Instance.ShowWaitingIndication(this, false);
        }
        RaiseGraphicsLoaded(loaded, match);
    }
}
