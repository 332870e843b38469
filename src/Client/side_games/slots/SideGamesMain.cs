using System.Collections;
using common;
using Engine;

namespace sideGames;

/// <summary>Downloads the machines, places them and removes them again. It knows nothing of the rest of the game.</summary>
public sealed class SideGamesMain : Component
{
    /// <summary>The first child of the target is its own.</summary>
    private const int PlaceOfMachine = 1;

    private const string MachineTemplate = "GamePrefab";

    /// <summary>Machines stand in velvet, whatever the brand.</summary>
    private const string Colors = "jokers";

    private const int PlatformInt = 2;

    private Routine? m_loading_mini_game;
    private Request<WebAnswer<Bundle>>? request;

    public static SideGamesMain Instance => Singles.Get<SideGamesMain>();

    /// <summary>The base address of the bundles.</summary>
    public string AssetBundlePath { get; set; } = "";

    /// <summary>The bundles' names, by the numbers of <see cref="SideGames"/>.</summary>
    public IReadOnlyList<string> GameAssetNames { get; } = ["Slots3", "Slots5"];

    /// <summary>Machines are placed below this node of the lobby; null while there is no lobby.</summary>
    public Node? Slot_target
    {
        get => field.IsAlive() ? field : null;
        set;
    }

    public bool IsMachineOpen => Slot_target?.Children.Count > PlaceOfMachine;

    /// <summary>From 0 to 1, every frame of a download.</summary>
    public event Action<float>? OnLoadingProgress;

    /// <summary>A download has ended, with or without success.</summary>
    public event Action? OnLoadingDone;

    private static ModularClass Shared => ModularClass.Inst;

    protected override void OnCreated() => Singles.First(this);

    /// <param name="userID">Not used by any machine.</param>
    public void Init(string userID, string loginToken, string serverURL, string assetBundleURL)
    {
        Shared.AccessToken = loginToken;
        APIDomains.MainWebDomain = serverURL;
        AssetBundlePath = assetBundleURL;
        SlotGameManager.GameClosed -= GameClosed;
        SlotGameManager.GameClosed += GameClosed;
    }

    public void StartGame(int gameID, int machineVersion, int machineID)
    {
        if (GameAssetNames.ElementAtOrDefault(gameID) is not { } name)
        {
            LoggerController.Error($"There is no side game {gameID}, only 0 to {GameAssetNames.Count - 1}.");
            return;
        }
        if (Shared is { SelectedGame: { } loaded } && Shared.SelectedGameName == name)
        {
            LoggerController.Write("Already Loaded");
            Place(loaded);
            return;
        }
        Unload();
        Shared.SelectedGameName = name;
        m_loading_mini_game = Run(Load(PathOf(name, machineID, machineVersion)));
    }

    /// <summary>Removes the machine, or ends its download.</summary>
    public void DeleteSlot()
    {
        if (IsMachineOpen)
        {
            Slot_target!.Children[PlaceOfMachine].Destroy();
            Slot_target.Active = false;
        }
        m_loading_mini_game?.Stop();
        request?.Cancel();
        request = null;
    }

    /// <summary>The bundle is loaded again for the next visit.</summary>
    public void GameClosed()
    {
        Slot_target?.Active = false;
        Unload();
    }

    /// <summary>Deletes the downloads of a game, for every version up to the given one.</summary>
    public void DeleteAllGames(string GameName, int LatestVersion)
    {
        for (var version = 0; version <= LatestVersion; version++)
            Host.Bundles.Forget(PathOf(GameName, machineID: 0, version));
        Unload();
    }

    private static string PathOf(string name, int machineID, int version) => $"{PlatformInt}_{name}_{machineID}_{version}";

    private static void Unload()
    {
        Shared.SelectedGame?.Release(withObjects: true);
        Shared.SelectedGame = null;
        Shared.SelectedGameName = "";
    }

    /// <summary>A machine that is on the device comes without any report of progress.</summary>
    private IEnumerator Load(string path)
    {
        var isHere = Host.Bundles.IsHere(path, version: "");
        var loading = request = Host.Bundles.Load(path, version: "", from: AssetBundlePath);
        if (!isHere)
            LoggerController.Write("Downloading the side game " + AssetBundlePath + path);
        while (!loading.IsDone)
        {
            if (!isHere)
                Host.Raise(OnLoadingProgress, loading.Progress);
            yield return null;
        }
        request = null;
        if (!isHere)
            Host.Raise(OnLoadingDone);
        if (loading.Answer is not { Value: { } bundle } answer)
        {
            Shared.SelectedGameName = "";
            LoggerController.Write($"The side game {path} can't be loaded: {loading.Answer?.Error}");
            yield break;
        }
        Shared.SelectedGame = bundle;
        Place(bundle);
    }

    private void Place(Bundle bundle)
    {
        if (Slot_target is not { } target || bundle.NameOf(MachineTemplate) is not { } file)
        {
            LoggerController.Error($"A machine needs a lobby and a template '{MachineTemplate}' in its {bundle}.");
            Unload();
            return;
        }
        var machine = Host.Templates.Find(Path.ChangeExtension(file, null), Colors).Open(target);
        machine.Name = Shared.SelectedGameName + "Game";
        target.Active = true;
    }
}
