using cardGames.quests.models;
using Engine;

namespace common;

/// <summary>The layer above the screens on which overlays lie, several at a time. Their depth decides whether they cover popups.</summary>
[Element]
public abstract partial class OverlaysManager : Component
{
    private readonly List<OverlayBase> m_overlays = [];

    /// <summary>As large as the screen: keeps presses from what lies below.</summary>
    public Group m_layer = null!;

    public static OverlaysManager Instance => Singles.Get<OverlaysManager>();

    /// <summary>True for each overlay that is shown, false when none is left.</summary>
    public event Action<bool>? OnOverlayShown;

    public bool IsOverlayShown => m_overlays.Count > 0;

    /// <summary>The one that was shown first.</summary>
    public OverlayBase GetShownOverlay => m_overlays[0];

    /// <summary>The player is in the lobby, and no popup covers it.</summary>
    protected abstract bool IsLobbyOpen { get; }

    protected override void OnCreated()
    {
        Singles.Newest(this);
        // The layer's own touch area lies just below the usual overlays, so it blocks the screens and never a popup.
        m_layer.Node.GetOrAdd<Canvas>().Order = Depths.Overlay - 1;
        PassRayCasting();
    }

    public bool IsOverlayOfTypeShown<T>() where T : class => m_overlays.FirstOrDefault() is T;

    public bool IsOverlayOfTypeActiveInHierarchy<T>() where T : class => GetActiveOverlay<T>() != null;

    public T? GetActiveOverlay<T>() where T : class => m_overlays.OfType<T>().FirstOrDefault();

    /// <param name="first">Below the overlays that are there; otherwise above them.</param>
    public void ShowOverlay(Node overlay, bool first, OverlayClosedDelegate? close_delegate = null) => ShowOverlay(overlay, first ? 0 : -1, close_delegate);

    /// <param name="order_index">Its place among the overlays, counted from the lowest.</param>
    public void ShowOverlay(Node overlay, int order_index, OverlayClosedDelegate? close_delegate = null)
    {
        if (overlay.Get<OverlayBase>() is not { } shown)
            throw new ArgumentException($"{overlay} has no {nameof(OverlayBase)}, so it can't be shown as an overlay.");
        BlockRayCasting();
        m_layer.Node.Attach(overlay, order_index);
        Lift(overlay);
        overlay.Position = default;
        overlay.Scale = new(1);
        LoggerController.Write("OVERLAY --- Showing Overlay: " + overlay.Name);
        Host.Raise(OnOverlayShown, true);
        m_overlays.Add(shown);
        shown.Show(this, close_delegate);
    }

    public void HideOverlay(OverlayBase? overlay_base, bool unloadAssetsOnClose = false)
    {
        if (overlay_base == null)
        {
            LoggerController.Warning("OVERLAY --- Hiding Overlay: Tried to hide a null overlay");
            return;
        }
        LoggerController.Write("OVERLAY --- Hiding Overlay: " + overlay_base.Node.Name);
        overlay_base.Close();
        m_overlays.Remove(overlay_base);
        if (m_overlays.Count == 0)
            TellNoneLeft();
        FixCoinBoxDepth(false, false);
        if (unloadAssetsOnClose)
            Host.Pictures.DropIdle();
    }

    public void HideAllOverlays() => HideOverlays<OverlayBase>();

    public void HideOverlays<T>() where T : OverlayBase
    {
        // What follows on one of them may be the next overlay, which stays.
        var hidden = m_overlays.OfType<T>().ToArray();
        hidden.Each(overlay => overlay.Close());
        m_overlays.RemoveAll(hidden.Contains);
        if (m_overlays.Count == 0)
            TellNoneLeft();
        FixCoinBoxDepth(false, false);
    }

    /// <summary>Takes the overlays of a scene away, listed or not. No closed callback runs: the flows behind them end with their scene.</summary>
    public void EndScene()
    {
        StopRoutines();
        showingTopicalFtue = false;
        var ending = m_layer.Node.Children.Where(node => node.Get<OverlayBase>() is not { OutlastsScene: true }).ToList();
        if (ending.Count == 0)
            return;
        m_overlays.RemoveAll(overlay => ending.Contains(overlay.Node));
        ending.ForEach(node => node.DestroyNow());
        if (m_overlays.Count == 0)
            TellNoneLeft();
        FixCoinBoxDepth(false, false);
    }

    /// <summary>Opens the overlay on which coins or gems fly; the caller starts the flight.</summary>
    public CometOverlay ShowCometOverlay(OverlayClosedDelegate? close_delegate = null, bool showgems = false)
    {
        var comets = Host.Templates.Open<CometOverlay>(m_layer.Node);
        comets.FliesGems = showgems;
        FixCoinBoxDepth(true, showgems);
        ShowOverlay(comets.Node, first: true, close_delegate);
        comets.Comets_flight_done2 = CometFlightDone;
        if (IsLobbyOpen && m_overlays.TrueForAll(overlay => overlay is CometOverlay))
        {
            PassRayCasting();
            comets.LeaveLobbyUsable();
        }
        return comets;
    }

    public void CometFlightDone() => FixCoinBoxDepth(false, false);

    /// <summary>Lets presses through to what lies below, as tutorials do.</summary>
    public void PassRayCasting() => m_layer.Blocks = false;

    public void BlockRayCasting() => m_layer.Blocks = true;

    /// <summary>Lifts the box of coins, or of gems, above everything while some fly into it, or puts both back.</summary>
    public abstract void FixCoinBoxDepth(bool show, bool isGems);

    /// <summary>Flies some coins from a place of the screen into the lobby's box, worth an amount.</summary>
    public abstract void FlyStandardCoinsComet(Node start, long amount);

    /// <summary>Shows what a game has brought for a quest.</summary>
    public abstract OverlayBase? ShowQuestAwardOverlay(QuestBoostAward award, Action<QuestBoostAward>? Callback, OverlayClosedDelegate? close_delegate);

    private static void Lift(Node overlay)
    {
        var canvas = overlay.GetOrAdd<Canvas>();
        canvas.Order = overlay.Get<OverlayBase>()?.Depth ?? Depths.Overlay;
        canvas.Encloses = true;
    }

    private void TellNoneLeft()
    {
        PassRayCasting();
        Host.Raise(OnOverlayShown, false);
    }
}
