using common.utils;
using Engine;
using Velmora.Bits.Minigame.View;
using Velmora.Bits.SharedAssets;

namespace Velmora.Bits.Minigame;

// The screen and the assistant's texts come from the content host, once a run.
public sealed partial class MiniGamesController
{
    private const float ContainerSeconds = 15;

    /// <summary>The cached templates are whole only while their bundles are held.</summary>
    private readonly List<BundledTemplate> heldScreens = [];

    private bool _openMiniGamePopup;
    private VelmoraPopupAddMode _popupAddMode;
    private bool isOpening;

    /// <summary>The mini-game's screen; null while it is closed.</summary>
    public IVelmoraPopupRef? MiniGamePopupRef { get; private set; }

    /// <summary>True from the wish to open the game until the player's progress has come.</summary>
    public bool IsWishedFor => _openMiniGamePopup;

    /// <summary>The templates that all framework features share, once they have been fetched.</summary>
    public SharedContentContainer? SharedContentContainer { get; private set; }

    /// <summary>Opens the game, unless it is open already or about to be: several who wait for the last popup's end may ask at once.</summary>
    public async Task OpenMiniGame(MiniGameModel model, bool showLoadingPopup, VelmoraPopupAddMode popupAddMode)
    {
        if (MiniGamePopupRef != null || isOpening)
            return;
        isOpening = true;
        var progress = showLoadingPopup ? PopupGameAdapter.ShowLoading() : null;
        Template? template = null;
        try
        {
            if (await GetContentContainers() && await GetMiniGameFromAssetBundle(model, false, ProgressSplit(progress, 1, 2)) is { } screen
                && await GetAssistantText(model, false, ProgressSplit(progress, 2, 2)))
                template = screen;
        }
        finally
        {
            isOpening = false;
            if (showLoadingPopup)
                PopupGameAdapter.CloseLoading();
        }
        if (template == null)
            PopupGameAdapter.ShowMessagePopup(FailureMessage);
        else if (!IsExpired())
            Show(template, model, popupAddMode);
    }

    /// <summary>Opens the rules, and the game below them if it isn't open.</summary>
    public async Task OpenMiniGameInfo(MiniGameModel model, bool showLoadingPopup, VelmoraPopupAddMode popupAddMode)
    {
        if (MiniGamePopupRef == null)
            await OpenMiniGame(model, showLoadingPopup, popupAddMode);
        MiniGamePopupRef?.Content?.GetBelow<MiniGameInfoView>()?.OpenInfoWindow();
    }

    /// <summary>The player has gone on to something else before his progress came.</summary>
    public void DropWish() => _openMiniGamePopup = false;

    /// <summary>Closes the screen, if it is open.</summary>
    public void CloseMiniGame()
    {
        var popup = MiniGamePopupRef;
        MiniGamePopupRef = null;
        popup?.Close();
    }

    /// <returns>Null if the screen can't be had.</returns>
    public async Task<Template?> GetMiniGameFromAssetBundle(MiniGameModel model, bool ignoreCache, Action<float>? onProgress)
    {
        if (!ignoreCache && model.TemplateCache.TryGetValue(model.Plan, out var cached))
            return cached;
        var (screen, error) = await _remoteAssetManager.LoadScreenObjectFromAssetBundle(
            model.assetBundlePath, 0, antiCache: true, onProgress, GeneralGameAdapter.GetCdnBasePath());
        if (screen == null)
        {
            host.Log.Error("Failed getting minigame asset bundle. " + error);
            return null;
        }
        heldScreens.Add(screen);
        return model.TemplateCache[model.Plan] = screen.Template;
    }

    /// <returns>False if there are no texts.</returns>
    public async Task<bool> GetAssistantText(MiniGameModel model, bool ignoreCache, Action<float>? onProgress)
    {
        if (!ignoreCache && model.assistantText.Count > 0)
            return true;
        var answer = await _remoteAssetManager.LoadJSON(model.assistantTextPath, antiCache: true, GeneralGameAdapter.GetCdnBasePath(), onProgress: onProgress);
        if (answer is not { Success: true, JsonNode: System.Text.Json.Nodes.JsonObject texts })
        {
            host.Log.Error("Failed getting minigame assistant text.");
            return false;
        }
        foreach (var (key, text) in texts)
            model.assistantText[key] = (text.AsText() ?? "").Replace("\\n", "\n");
        return model.assistantText.Count > 0;
    }

    public async Task<bool> GetContentContainers()
    {
        SharedContentContainer ??= await GetContentContainer<SharedContentContainer>(ContainerSeconds);
        if (SharedContentContainer == null)
            host.Log.Error("Unable to get SharedContentContainer. Make sure your IContentContainerGameAdapter implementation can provide it.");
        return SharedContentContainer != null;
    }

    /// <returns>Null if the game has not handed one over within the time.</returns>
    public async Task<T?> GetContentContainer<T>(float timeLimit) where T : VelmoraContentContainerBase
    {
        T? fetched = null;
        var hasCome = false;
        ContentContainerGameAdapter.GetContentContainer<T>(container => (fetched, hasCome) = (container, true));
        var end = host.Time.Game + timeLimit;
        if (!hasCome)
            await Ticker.instance.Until(Wait.Until(() => hasCome || host.Time.Game >= end));
        return fetched;
    }

    /// <returns>A name for <see cref="Picture.Art"/>; null if the picture can't be had.</returns>
    public async Task<string?> GetSpriteFromCDN(string path)
    {
        try
        {
            return await _remoteAssetManager.LoadSprite(path, customHost: GeneralGameAdapter.GetCdnBasePath());
        }
        catch (Exception e) when (e is HttpRequestException or ArgumentException)
        {
            host.Log.Error($"The mini-game goes on without the picture '{path}': {e.Message}");
            return null;
        }
    }

    /// <summary>Gives one of several loads its share of the progress.</summary>
    /// <param name="part">Counted from 1.</param>
    public static Action<float>? ProgressSplit(Action<float>? progress, int part, int parts) =>
        progress == null ? null : share => progress((part - 1 + share) / parts);

    /// <summary>The screen has gone, also if the game has taken it away.</summary>
    internal void OnScreenClosed(Node screen)
    {
        if (MiniGamePopupRef?.Content == screen)
            MiniGamePopupRef = null;
        CancelExpirationCheck();
        stageAdvance?.Stop();
    }

    private void Show(Template template, MiniGameModel model, VelmoraPopupAddMode popupAddMode)
    {
        MiniGamePopupRef = PopupGameAdapter.ShowOverlay(titleText: null, showCloseButton: true, template, popupAddMode);
        MiniGamePopupRef?.Content?.GetBelow<MiniGameView>()?.SetModel(model);
        ExpirationCheck();
    }
}
