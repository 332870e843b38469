using System.Globalization;
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.comm;
using cardGames.quests;
using common;
using common.comm;
using common.controllers;
using common.controllers.purchase;
using common.ims;
using common.utils;
using Engine;
using platform;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using Velmora.Bits;

namespace rummy;

/// <summary>Starts the game in a host.</summary>
public static class Game
{
    /// <summary>Numbers and dates look the same on every device, and what one run writes another can read.</summary>
    public static void FixFormats() => CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;

    /// <summary>Makes the services that live as long as the program, then finds out who this device is and what the settings say.</summary>
    /// <param name="settingsHeadStart">Seconds that the settings have to arrive. Who reads them when they are reported gets the defaults if they haven't.</param>
    /// <returns>The node of the services.</returns>
    public static Node Start(Host host, Platform platform, float settingsHeadStart = 0)
    {
        FixFormats();
        Platform.Current = platform;
        CardGameAppDataParser.Parse();
        host.Templates.Elements.Add(typeof(Game).Assembly);
        host.Templates.Theme = host.Templates.ReadTheme(MultiAppManager.GetApp().ToString().ToLowerInvariant());
        var services = new Node(host, "Services");
        services.Fill();
        services.Add<MainThreadDispatcher>();
        services.Add<CardGamesLoggerController>(logger =>
        {
            logger.SendLoggingData = (type, text) => CardGamesCommManager.Instance.SendLoggingData(type, text);
            logger.ShowAutoMessage = (message, seconds) => PopupManager.Instance.ShowAutoMessagePopup(message, seconds, AddMode.ShowAndRemove, override_depth: Depths.Notice);
        });
        services.Add<CardGamesStateController>();
        services.Add<NativeAppSetIDGetter>();
        services.Add<ServerPlayerStateController>();
        services.Add<BackgroundController>();
        services.Add<AndroidBackButtonListener>();
        services.Add<ExternalParamsManager>();
        services.Add<SceneUtils>();
        services.Add<ExperimentsManager>();
        services.Add<RummyModelManager>();
        AddServers(services);
        services.Add<IMSController>();
        services.Add<MAvatarController>();
        services.Add<MissionController>();
        services.Add<CardGamesCollectiblesController>();
        services.Add<ContestsController>();
        services.Add<QuestsController>();
        services.Add<DeckController>();
        services.Add<UserStatsController>();
        services.Add<PurchaseController>();
        services.Add<TrackingManager>();
        services.Add<CardGamesNotificator>();
        services.Add<RummyGameServerManager>();
        services.Add<GameController>();
        services.Add<ViewManager>();
        new Node(services, "Sounds").Add<RummySoundsController>();
        var funnel = services.Add<LoaderTrackerController>();
        host.Scenes.Keep(services);
        funnel.TrackLoaderEvent(1, true);
        host.Templates.Open("Layers", services);
        LocalDataController.instance.Init();
        ExternalParamsManager.Instance.Init();
        InvokingUtils.InvokeInSeconds(settingsHeadStart, () => Identify(funnel));
        return services;
    }

    private static void Identify(LoaderTrackerController funnel)
    {
        funnel.TrackLoaderEvent(7, true);
        StateController.Instance.CalcDeviceIdAsync(() =>
        {
            funnel.TrackLoaderEvent(8, true);
            // The report doesn't wait for the fetch; values that arrive later are there whenever somebody reads them.
            LocalDataController.instance.LoadRemoteConfig(_ => funnel.TrackLoaderEvent(9, true));
        });
    }

    // A client before its manager, the manager with the token before the one that takes it over.
    private static void AddServers(Node services)
    {
        services.Add<RestClient>(client => client.prodUrlConfigKey = "MainServerUrlOverride");
        services.Add<RummyCommManager>();
        var features = new Node(services, "Features");
        features.Add<RestClient>(client => (client.prodUrlConfigKey, client.IsGlb) = ("FeaturesServerUrlOverride", true));
        features.Add<RummyCommManagerJava>();
    }
}
