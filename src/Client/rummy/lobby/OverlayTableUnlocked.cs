using cardGames;
using common;
using common.utils;
using Engine;
using rummy.models;

namespace rummy.views.popups;

/// <summary>Shows the dearest of the tables that a level-up has opened.</summary>
public sealed class OverlayTableUnlocked : OverlayPopupBase
{
    private const int MAX_ROOM_NUM = 3;
    private const double TileFadeTime = .35;
    private const double TimeBetweenTiles = .12;

    private List<RummySitAndGoMatch> m_singleItems = [];

    public Node m_container = null!;
    public Text m_title = null!;

    public OverlayTableUnlocked() => openingSound = "";

    public void SetData(List<RummySitAndGoMatch> singleItems)
    {
        m_singleItems = [.. singleItems.OrderBy(match => match.Buy_in)];
        m_title.Content = singleItems.Count == 1 ? "Table Unlocked" : "Tables Unlocked";
    }

    /// <summary>The lobby's own tiles must not shine through beside the new ones.</summary>
    public override float GetBGDarkness() => .94f;

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        Node.Get<Animator>()!.SetTrigger("Start");
        CardGamesSoundsController.Instance.TableUnlocked();
    }

    /// <summary>Called by the clip "Start", again each time the overlay is uncovered.</summary>
    public void Trigger_ShowItems()
    {
        m_container.DestroyChildren();
        foreach (var (place, match) in m_singleItems.TakeLast(MAX_ROOM_NUM).Index())
        {
            var tile = WorldViewManager.Instance.TilePrefab(MatchLook.Of(match)).Open<MatchView>(m_container);
            tile.isMock = true;
            tile.Init(match, place);
            tile.RemoveListeners();
            // Their number hangs on the button, which isn't there.
            tile.ShowVouchers(null);
            // The buy-in must not look like a button, because a tap anywhere closes the overlay.
            tile.bet_value_Text.Content = $"<sprite=0>{FormatUtils.FormatBuyIn(match.Buy_in)}";
            tile.m_buttonImage.Art = null;
            tile.bet_value_Text.Color = tile.target_Text.Color;
            tile.FadeIn(TileFadeTime, place * TimeBetweenTiles);
        }
    }

    public override void ButtonClicked()
    {
        LoggerController.Write("OverlayTable was hit");
        base.ButtonClicked();
    }

    public override void CloseButtonClicked() => Leave();
}
