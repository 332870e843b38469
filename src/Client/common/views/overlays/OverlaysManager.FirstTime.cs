using cardGames.models;
using cardGames.views;
using Engine;
using rummy.views;
using Velmora.Bits.Minigame;

namespace common;

/// <summary>Overlays that explain something in the lobby the first time it is there. They lie beside the list of overlays.</summary>
public abstract partial class OverlaysManager
{
    private const double TimeToSettle = .1;

    private bool showingTopicalFtue;

    // The names of their templates.
    public string DailyMissionLobbyFTUE = nameof(DailyMissionLobbyFTUE);
    public string MiniGameLobbyFTUE = nameof(MiniGameLobbyFTUE);
    public string? TopicalLobbyFTUE = nameof(TopicalLobbyFTUE);

    /// <summary>True while one of them points at a button of the lobby. The back key is its own then.</summary>
    public bool IsFirstTimeOverlaySeen => Node.AllBelow<FooterButtonOverlay>().Any(overlay => overlay.m_mask.IsActive);

    public void ShowDailyMissionLobbyFTUE()
    {
        if (!ModelManager.Instance.IsBlockMeta())
            ShowFirstTime(DailyMissionLobbyFTUE);
    }

    public void ShowMiniGameLobbyFTUE()
    {
        if (MiniGameModel.Instance.ActivePlan != null)
            ShowFirstTime(MiniGameLobbyFTUE);
    }

    /// <summary>At most once in a scene. The overlay waits for the event's button.</summary>
    public void ShowTopicalLobbyFTUE()
    {
        if (TopicalLobbyFTUE == null || showingTopicalFtue)
            return;
        showingTopicalFtue = true;
        ShowFirstTime(TopicalLobbyFTUE);
    }

    /// <summary>Explains the end of a game with kavrels. Unlike those of the lobby it is listed.</summary>
    public KavrelsEndGameFTUE ShowKavrelsEndGameFTUE(ModularEndGameOverlay mego)
    {
        var overlay = Host.Templates.Open<KavrelsEndGameFTUE>(m_layer.Node);
        overlay.Init(mego);
        ShowOverlay(overlay.Node, first: false);
        return overlay;
    }

    /// <summary>The overlay itself notes that it has been seen, so one that fails can be tried again.</summary>
    private void ShowFirstTime(string template)
    {
        try
        {
            Stretch(Host.Templates.Open(template, m_layer.Node));
        }
        catch (Exception e) when (e is ArgumentException or ContentException)
        {
            LoggerController.Warning($"The overlay '{template}' can't be opened: {e.Message}");
        }
    }

    private void Stretch(Node overlay)
    {
        Lift(overlay);
        overlay.Scale = new(1);
        Delay(TimeToSettle, () =>
        {
            if (overlay.IsAlive())
                overlay.Fill();
        });
    }
}
