using System.Collections;
using cardGames;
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
    public bool IsFirstTimeOverlaySeen => m_layer.Node.AllBelow<FooterButtonOverlay>().Any(overlay => overlay.m_mask.IsActive);

    public void ShowDailyMissionLobbyFTUE()
    {
        if (!ModelManager.Instance.IsBlockMeta())
            Run(ShowFirstTime(DailyMissionLobbyFTUE, "DailyMission_FTUE_Shown", ShowDailyMissionLobbyFTUE));
    }

    public void ShowMiniGameLobbyFTUE()
    {
        if (MiniGameModel.Instance.ActivePlan != null)
            Run(ShowFirstTime(MiniGameLobbyFTUE, "MiniGame_FTUE_Shown", ShowMiniGameLobbyFTUE));
    }

    /// <summary>At most once in a scene. The overlay waits for the event's button, and notes by itself that it has been seen.</summary>
    public void ShowTopicalLobbyFTUE()
    {
        if (TopicalLobbyFTUE == null || showingTopicalFtue)
            return;
        showingTopicalFtue = true;
        Singles.Find<PopupManager>()?.OnLastPopupClosed -= ShowTopicalLobbyFTUE;
        Stretch(Host.Templates.Open(TopicalLobbyFTUE, m_layer.Node));
    }

    /// <summary>Explains the end of a game with kavrels. Unlike those of the lobby it is listed.</summary>
    public KavrelsEndGameFTUE ShowKavrelsEndGameFTUE(ModularEndGameOverlay mego)
    {
        var overlay = Host.Templates.Open<KavrelsEndGameFTUE>(m_layer.Node);
        overlay.Init(mego);
        ShowOverlay(overlay.Node, first: false);
        return overlay;
    }

    /// <summary>Without the overlay nothing is noted, so that it can be tried again.</summary>
    private IEnumerator ShowFirstTime(string template, string flag, Action opener)
    {
        yield return null;
        Node? overlay = null;
        try
        {
            overlay = Host.Templates.Open(template, m_layer.Node);
        }
        catch (Exception e) when (e is ArgumentException or ContentException)
        {
            LoggerController.Warning($"The overlay '{template}' can't be opened: {e.Message}");
        }
        if (overlay == null)
            yield break;
        Prepare(flag, opener);
        Stretch(overlay);
    }

    /// <param name="opener">May have waited for the end of the last popup.</param>
    private static void Prepare(string flag, Action opener)
    {
        Singles.Find<PopupManager>()?.OnLastPopupClosed -= opener;
        ServerPlayerStateController.Instance.Set(flag, 1);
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
