namespace Engine;

/// <summary>What lies outside the program. Each of these is made when it is first used.</summary>
public abstract partial class Host
{
    /// <summary>To use another place, set a <see cref="Engine.DataFolder"/> in <see cref="Services"/> before the first use.</summary>
    public DataFolder DataFolder => Services.Get(FindDataFolder);

    public Preferences Preferences => Services.Get(OpenPreferences);

    public WebRequests Web => Services.Get(() => new WebRequests(MainThread.Post, Work));

    public Bundles Bundles => Services.Get(() => new Bundles(this, Path.Combine(AppContext.BaseDirectory, "content", "bundles")));

    public SystemServices SystemServices => Services.Get(() => new SystemServices(Services.Get(OpenSystem), Log));

    private Preferences OpenPreferences()
    {
        var preferences = new Preferences(DataFolder, Log);
        // Systems end minimised programs without asking.
        BackgroundChanged += _ => preferences.Flush();
        return preferences;
    }

    /// <summary>A folder that ends with the host, unless a host has a player whose things it keeps.</summary>
    protected virtual DataFolder FindDataFolder() => Services.Get(() => new TemporaryFolder()).Place;

    /// <summary>The machine, or a stand-in for hosts that must not touch it.</summary>
    protected virtual ISystemPort OpenSystem() => new RecordedSystem();
}
