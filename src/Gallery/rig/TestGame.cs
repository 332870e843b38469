using cardGames.comm;
using common;
using Engine;
using LocalServer;
using platform;
using rummy;
using rummy.comm;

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
    }

    public TestWorld World { get; }

    public HeadlessHost Host { get; }

    public string Device { get; }

    /// <summary>Runs code for which this game's instances are the current ones. A test with one game only needs it for code that awaits.</summary>
    public void Do(Action action) => Host.Do(action);

    /// <inheritdoc cref="Do(Action)"/>
    public T Do<T>(Func<T> read) => Host.Do(read);

    /// <summary>Sends the login and steps until it has succeeded.</summary>
    public LoginResult LogIn() => Ask<LoginResult?>(answer =>
        RummyCommManager.Instance.Login(new(Device, "", StateController.Instance.GetPlatformCode(), 1), (_, result) => answer(result), () => answer(null)))
        ?? throw new InvalidOperationException($"The server refused the login of '{Device}'.");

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
        var platform = SampleGame.PlatformOf(brand, servers, settings);
        Game.Start(Host, configure?.Invoke(platform) ?? platform);
    });

    /// <summary>Does what the lobby would do, without waiting for any scene.</summary>
    internal void Identify()
    {
        World.Run(SettingsHeadStart);
        Do(() => BaseAsyncSceneLoader.Instance.CurrentScene = BaseAsyncSceneLoader.ActiveScene.Lobby);
        Do(Game.Identify);
        World.Run(SettingsHeadStart);
    }
}
