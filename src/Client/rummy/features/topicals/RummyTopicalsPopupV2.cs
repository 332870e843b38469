using System.Numerics;
using cardGames;
using cardGames.models;
using common;
using common.utils;
using Engine;
using rummy.models;

namespace rummy.views.popups;

/// <summary>The popup of a timed event: its chests, what earns points, and tables that count.</summary>
public sealed class RummyTopicalsPopupV2 : PopupBase
{
    private const string FirstTimeFlag = "Topical_FTUE_Shown";

    private Routine? countdown;

    public Text timerTextObject = null!;
    public Node howToGetContent = null!;
    public Template howToGetListItemPrefab = null!;
    public Picture headerImageObject = null!;
    public Picture backgroundImageObject = null!;
    public RummyTopicalV2ProgressBar progressBar = null!;
    public TopicalTableView[] Tables = null!;
    public Picture headerItemImage = null!;

    /// <summary>Explains the popup to those who see it for the first time.</summary>
    public Template topicalFtue = null!;

    private static NewTopicalsController Events => NewTopicalsController.instance;

    /// <summary>Runs again when the popup comes back from under another one.</summary>
    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (ModelManager.Instance.TopicalModel is not { } topical)
        {
            LoggerController.Error("Failed to open Topical Popup V2, Topical model was not initialized");
            manager.HidePopup(this);
            return;
        }
        TopicalsFooterButtonView.NoteSeen();
        var token = Events.GetLoadedTopicalSprite(NewTopicalsController.Topical_Theme_Large);
        headerImageObject.Art = Events.GetLoadedTopicalSprite(NewTopicalsController.Topical_Header_AssetName);
        backgroundImageObject.Art = Events.GetLoadedTopicalSprite(NewTopicalsController.Topical_Background_AssetName);
        headerItemImage.Art = token ?? headerItemImage.Art;
        progressBar.InitializeProgressBar(topical, token);
        if (topical.DefilteredData is [var first, ..])
            ListEvents(first.TopicalEvents.Select(each => each.ToEvent()));
        countdown?.Stop();
        countdown = Run(DateUtils.RunTimer(TimeSpan.FromSeconds(DateUtils.TotalSeconds(topical.EndDate)), timerTextObject, TimerExpired));
        TopicalTableView.Offer(Tables, Events.OpenTableFromTopicalPopup);
        ShowFirstTimeScreen();
    }

    /// <summary>Makes room for the header, which stands above the frame.</summary>
    public override Vector2 GetPosition() => new(0, 22);

    public override void CloseButtonClicked() => m_manager?.HidePopup(this);

    public override void OnBackButtonClicked()
    {
        // The chest's prize lies over the popup, and the key must not reach below it.
        if (!Events.isCurrentlyCollecting)
            base.OnBackButtonClicked();
    }

    private void ListEvents(IEnumerable<RummyTopicalEvent> events)
    {
        howToGetContent.DestroyChildren();
        foreach (var earning in events.OrderBy(earning => earning.Value))
            howToGetListItemPrefab.Open<TopicalEventListItem>(howToGetContent).Init(earning, smallTopicalItemIcon: null);
    }

    /// <summary>Follows the overlay that has pointed at the lobby's button.</summary>
    private void ShowFirstTimeScreen()
    {
        var flags = ServerPlayerStateController.Instance;
        if (flags.GetInt(FirstTimeFlag, 0) != 1)
            return;
        topicalFtue.Open(Node);
        flags.Set(FirstTimeFlag, 2);
    }

    private void TimerExpired()
    {
        CardGamesPopupManager.Instance.ShowTopicalEndedPopup();
        m_manager?.HidePopup(this);
    }
}
