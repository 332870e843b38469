using common.utils;
using Engine;

namespace common;

/// <summary>Decorates the lobby with the layers of a seasonal bundle. The bundle is asked for once in a run, and then kept.</summary>
public sealed class HolidayLayersController : Component
{
    public const int NoHoliday = -1;

    /// <summary>On a 4:3 screen the bottom layers stand this far above the lower edge.</summary>
    private const float BottomLift = 122;

    private static readonly string[] assetNames = ["HolidayTopRight", "HolidayTopLeft", "HolidayBottomRight", "HolidayBottomLeft", "HolidayCenter"];

    private Node? _container;
    private bool _holidayLoaded;
    private bool _holidayShowing;
    private bool _fourByThree;
    private Bundle? holidayBundle;

    public static HolidayLayersController Instance => Singles.Get<HolidayLayersController>();

    protected override void OnCreated() => Singles.First(this);

    protected override void OnDestroyed() => holidayBundle?.Release();

    /// <summary>Shows the layers in the container unless it has them. While the bundle is on its way, they go to the container that was named last.</summary>
    public void LoadLayers(int HolidayLayerVersion, bool fourByThree, Node Container)
    {
        _fourByThree = fourByThree;
        UseContainer(Container);
        if (_holidayLoaded)
        {
            ShowLayers();
            return;
        }
        _holidayLoaded = true;
        if (HolidayLayerVersion != NoHoliday)
            Host.Guard(() => LoadBundle(HolidayLayerVersion), this, "loading the holiday layers");
    }

    // The layers end with their scene's container, so the next scene gets them again.
    private void UseContainer(Node container)
    {
        if (_container == container)
            return;
        _container = container;
        _holidayShowing = false;
        container.AtEnd(() =>
        {
            if (_container == container)
                _container = null;
        });
    }

    private void LoadBundle(int version)
    {
        var file = MultiAppManager.GetCDNWithBaseURL("HolidayLayers/" + BundleFile(StateController.Instance.GetPlatformCode()));
        var hash = AssetBundleUtils.HashOfVersion($"{version}");
        var path = $"{file}?v={hash}";
        if (Host.Bundles.IsHere(path, hash))
        {
            LoggerController.Write($"Remote holidaylayers bundle version {version} found in cache.");
        }
        else
        {
            LoggerController.Write($"Remote holidaylayers bundle version {version} not found in cache. Clearing old versions...");
            Host.Bundles.Forget(file);
        }
        var assets = RemoteAssetManager.instance;
        Run(assets.LoadAssetBundle(assets.m_cdnBase, path, hash, OnBundle));
    }

    private static string BundleFile(int platformCode) => platformCode switch
    {
        1 => "holidaylayers_ios.bundle",
        3 => "holidaylayers_facebook.bundle",
        2 or 4 => "holidaylayers_android.bundle",
        _ => "",
    };

    private void OnBundle(Bundle? bundle, string? error)
    {
        if (error != null)
            Host.Log.Error($"The holiday layers are not shown in this run: {error}");
        holidayBundle = bundle;
        ShowLayers();
    }

    private void ShowLayers()
    {
        if (_holidayShowing || holidayBundle == null || _container == null)
            return;
        _holidayShowing = true;
        foreach (var name in assetNames.Where(name => holidayBundle.Find($"templates/{name}.xml") != null))
        {
            var layer = Host.Templates.Open(name, _container);
            if (_fourByThree && name.StartsWith("HolidayBottom", StringComparison.Ordinal))
                layer.Position = new(0, -BottomLift);
            SoundsController.ApplyVolumesBelow(layer.Find("Sounds"));
        }
    }
}
