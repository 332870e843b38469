using System.Collections;
using System.Globalization;
using cardGames;
using cardGames.controllers;
using cardGames.piggy.controllers;
using cardGames.quests;
using common;
using common.apple;
using common.comm;
using common.controllers;
using common.controllers.purchase;
using common.facebook;
using common.google;
using Engine;
using platform;
using rummy.comm;
using rummy.controllers;
using rummy.ims;
using rummy.models;
using rummy.utils;
using rummy.views;
using sideGames;
using Velmora.Bits;
using Velmora.Bits.Logging;
using Velmora.Bits.VelmoraRestNetworking;

namespace rummy;

/// <summary>Starts the game in a host.</summary>
public static class Game
{
    /// <summary>Sets the invariant culture, so that numbers and dates are formatted and parsed alike on every device.</summary>
    public static void FixFormats() => CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;

    /// <summary>
    /// A routine that does ahead what <see cref="Start"/> and the first scenes would begin with, as far as it needs no services. Start can be called at any time.
    /// </summary>
    public static IEnumerator Prepare(Host host, string brand)
    {
        SetTheme(host, brand);
        foreach (var first in (string[])["Layers", "GameAdapter", "LoaderScreen", "LobbyScreen"])
        {
            yield return null;
            host.Templates.Find(first).Prepare(host);
        }
        yield return null;
        // The first use reads the table of sounds.
        _ = host.SoundCues;
    }

    /// <summary>Creates the services that live as long as the program. It opens no scene: <see cref="OpenLoader"/> does.</summary>
    /// <returns>The node of the services.</returns>
    public static Node Start(Host host, Platform platform)
    {
        FixFormats();
        Platform.Current = platform;
        VelmoraConsoleLogLoader.LoadBase();
        CardGameAppDataParser.Parse();
        VelmoraRestClient.SigningConstant = MultiAppManager.AppModel?.SigningConstant;
        SetTheme(host, MultiAppManager.GetApp().ToString().ToLowerInvariant());
        var services = new Node(host, "Services");
        services.Fill();
        services.Add<MainThreadDispatcher>();
        services.Add<CardGamesLoggerController>();
        services.Add<RummyStateController>();
        services.Add<NativeAppSetIDGetter>();
        services.Add<ServerPlayerStateController>();
        // The lobby takes the bonus code of a notification on the way back, so the notification has to be opened first.
        var push = services.Add<LocalPush>();
        services.Add<BackgroundController>();
        services.Add<AndroidBackButtonListener>();
        services.Add<ExternalParamsManager>();
        services.Add<SceneUtils>();
        services.Add<ExperimentsManager>();
        services.Add<RummyModelManager>();
        AddServers(services);

        // The features, one line each. OnCreated runs in this order when the node is attached below.
        services.Add<RummyIMSController>();
        services.Add<MAvatarController>();
        AddSignIns(services);
        services.Add<RummyMissionController>();
        services.Add<RummyCollectiblesController>();
        services.Add<RummyContestsController>();
        services.Add<RummyQuestsController>();
        services.Add<TurnsController>();
        services.Add<RummyTopicalsController>();
        services.Add<RummyVoucherController>();
        services.Add<RummyEndGameController>();
        services.Add<RummyDeckController>();
        services.Add<RummyMiniGameController>();
        services.Add<WorldViewManager>();
        services.Add<RummyUserStatsController>();
        var store = services.Add<LocalStore>();
        services.Add<PurchaseControllerMobile>(controller => controller.Service = store);
        services.Add<TrackingManager>();
        services.Add<RummyNotificator>(notificator => notificator.Service = push);
        services.Add<CashierController>();
        services.Add<BonusController>();
        services.Add<BoostersController>();
        services.Add<PiggyController>();
        var sharing = services.Add<LocalSharing>();
        services.Add<SocialController>(controller => controller.Sharing = sharing);
        services.Add<FacebookShareManager>();
        var adMediation = services.Add<LocalAdMediation>();
        services.Add<VideoAdController>(controller => controller.Mediation = adMediation);
        services.Add<ModularClass>();
        services.Add<SideGamesMain>();
        services.Add<SideGamesController>();
        services.Add<QAAdminPanelController>(panel => panel.LoginOnSuccess = () => LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene());
        var notifications = services.Add<LocalNotifications>();
        services.Add<NotificationController>(controller => controller.Service = notifications);
        services.Add<LocalNotificationController>();
        services.Add<RummyWebExternalController>();
        services.Add<VersionController>();
        services.Add<RummyCommandsBuilder>();
        services.Add<RummyGameServerManager>();
        services.Add<RummyGSMFactory>();
        services.Add<GameController>();
        if (MultiAppManager.GetApp() == MultiAppManager.App.Tessora)
            services.Add<TableGraphicsLoaderTessora>();
        else
            services.Add<TableGraphicsLoader>();
        services.Add<ViewManager>();
        services.Add<PopupTiming>();
        services.Add<LobbyController>();
        services.Add<AsyncSceneLoader>();
        new Node(services, "Sounds").Add<RummySoundsController>();

        services.Add<HolidayLayersController>();
        services.Add<LoaderTrackerController>();
        host.Scenes.Keep(services);
        SceneUtils.Instance.AddUndestroyableRootObject(services);
        SceneUtils.Instance.RefreshComponents();
        host.Scenes.Source = GameScenes.ContentOf;
        host.Templates.Open("Layers", services);
        host.Templates.Open("GameAdapter", services);
        LocalDataController.instance.Init();
        ExternalParamsManager.Instance.Init();
        return services;
    }

    /// <summary>Shows the first scene, which leads on to the lobby.</summary>
    public static void OpenLoader(Host host) => host.Scenes.Open(GameScenes.Loader, GameScenes.ContentOf(GameScenes.Loader));

    private static void SetTheme(Host host, string brand)
    {
        host.Templates.Elements.Add(typeof(Game).Assembly);
        if (host.Templates.Theme.Name != brand)
            host.Templates.Theme = host.Templates.ReadTheme(brand);
    }

    private static void AddSignIns(Node services)
    {
        services.Add<LoginAsUserController>();
        var socialNetwork = services.Add<LocalSocialNetwork>();
        var google = services.Add<LocalGoogleSignIn>();
        services.Add<FacebookControllerImpl>(controller => controller.Network = socialNetwork);
        services.Add<GoogleController>(controller => controller.Service = google);
        services.Add<AppleControllerEditor>();
        var gameCenter = services.Add<LocalGameCenter>();
        services.Add<GameCentersManager>(manager => manager.Service = gameCenter);
    }

    // The order matters: each manager needs its RestClient, and the features' manager takes its token from the main one.
    private static void AddServers(Node services)
    {
        services.Add<RestClient>(client => client.prodUrlConfigKey = "MainServerUrlOverride");
        services.Add<RummyCommManager>().SetFBCanvasUrl(MultiAppManager.AppModel!.IDS.WebSiteUrl ?? "");
        var features = new Node(services, "Features");
        features.Add<RestClient>(client =>
        {
            client.prodUrlConfigKey = "FeaturesServerUrlOverride";
            client.IsGlb = true;
        });
        features.Add<RummyCommManagerJava>();
    }
}
