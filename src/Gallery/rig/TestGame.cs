using cardGames.comm;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.controllers.purchase;
using common.ims;
using Engine;
using LocalServer;
using platform;
using rummy;
using rummy.comm;
using rummy.controllers;
using rummy.utils;
using rummy.views.overlays;

namespace Gallery;

/// <summary>One run of the game in a <see cref="TestWorld"/>. Disposing it ends the program on its device.</summary>
public sealed class TestGame : IDisposable
{
    /// <summary>The settings take two steps to arrive.</summary>
    private const double SettingsHeadStart = 3 * TestWorld.Frame;

    private readonly string brand;
    private readonly bool ownsHost;

    internal TestGame(TestWorld world, string device, string brand, HeadlessHost? host)
    {
        World = world;
        Device = device;
        this.brand = brand;
        ownsHost = host == null;
        Host = host ?? new();
        Host.Pictures.IsUnseen = !world.IsSeen;
    }

    public TestWorld World { get; }

    public HeadlessHost Host { get; }

    public string Device { get; }

    /// <summary>Runs code for which this game's instances are the current ones. A test with one game only needs it for code that awaits.</summary>
    public void Do(Action action) => Host.Do(action);

    /// <inheritdoc cref="Do(Action)"/>
    public T Do<T>(Func<T> read) => Host.Do(read);

    /// <summary>The quick login, for a game without scenes: it stores what the real one stores, but sends no further request and fills no view.</summary>
    /// <param name="device">Null for this game's own.</param>
    public LoginResult LogIn(string? device = null)
    {
        var login = Ask<LoginResult?>(answer =>
            RummyCommManager.Instance.Login(new(device ?? Device, "", StateController.Instance.GetPlatformCode(), 1), (_, result) => answer(result), () => answer(null)))
            ?? throw new InvalidOperationException($"The server refused the login of '{device ?? Device}'.");
        Do(() => LoginStorage.Store(login));
        // A device's first login is followed by the request for a paytable, which must not meet the faults that a test adds next.
        for (var steps = 0; steps < 5 && Do(() => RummyCommManager.Instance.Rest_Client.HasRetryCommand); steps++)
            World.Step();
        return login;
    }

    /// <summary>Starts the purchaser after a quick login, as the real one does. The store answers within the next steps.</summary>
    public void StartPurchaser() => Do(() => PurchaseController.Instance.InitPurchaser(
        ModelManager.Instance.GetCashier(), CardGamesCommManager.Instance, IMSController.Instance, PurchaseController.ServerWantsInvoices));

    /// <summary>Steps a launched game until a login has ended and the lobby can be used. A contest's prize, which greets the sample player, is left unclaimed.</summary>
    public TestGame RunToLobby(double gameSeconds = 30)
    {
        World.RunUntil(() => Do(IsInLobby), gameSeconds, "the lobby");
        Do(ClosePrize);
        // It fades for a moment, in which it takes all presses.
        Do(() => Host.Root.GetBelow<WelcomeOverlay>()?.Node.DestroyNow());
        return this;

        static void ClosePrize()
        {
            var shown = PopupManager.Instance.GetOpenPopup as ContestWinPopup;
            PopupManager.Instance.RemovePopupsOfTypes(typeof(ContestWinPopup));
            if (shown.IsAlive())
                shown.FinishTweens();
        }

        static bool IsInLobby() => LobbyController.Instance is { Lobby_view: not null, IsLoggingIn: false } && !AsyncSceneLoader.Instance.IsLoading;
    }

    /// <summary>Calls an operation that takes a callback, and steps until the callback has run.</summary>
    /// <returns>What the callback handed to the given action.</returns>
    public T Ask<T>(Action<Action<T>> call, double gameSeconds = 60)
    {
        var answers = new List<T>();
        Do(() => call(answers.Add));
        World.RunUntil(() => answers.Count > 0, gameSeconds, "a callback");
        return answers.Count == 1 ? answers[0] : throw new InvalidOperationException($"The callback ran {answers.Count} times.");
    }

    /// <inheritdoc cref="Buttons.PressButton"/>
    public void Press(string nameOrText) => Host.PressButton(nameOrText);

    public void Dispose()
    {
        World.Leave(this);
        if (ownsHost)
            Host.Dispose();
    }

    internal void StartServices(ServerAddresses servers, Func<Platform, Platform>? configure) => Do(() =>
    {
        Host.Preferences.SetText(StateController.DEVICE_ID_KEY, Device);
        var settings = new WebConfigurationService(Host.Web, servers.Web + Settings.PathFor(brand));
        var tracking = new LocalTracking(Host, servers.Web);
        var platform = SampleGame.PlatformOf(brand, servers, settings) with { Analytics = tracking, Attribution = tracking };
        Game.Start(Host, configure?.Invoke(platform) ?? platform);
    });

    /// <summary>Does what the lobby would do, without waiting for any scene.</summary>
    internal void Identify()
    {
        World.Run(SettingsHeadStart);
        Do(() => BaseAsyncSceneLoader.Instance.CurrentScene = BaseAsyncSceneLoader.ActiveScene.Lobby);
        Do(() => LobbyController.IdentifyDevice());
        World.Run(SettingsHeadStart);
    }
}
