using common;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views.popups;

/// <summary>The book of a game's basic rules. Each brand has a template of its own for it, such as "HowToPlayKavrelsPopup".</summary>
public sealed class HowToPlayPopup : PopupBase
{
    private List<Node> pages = [];
    private Subscription? knockSubscription;

    /// <summary>Its children are the pages.</summary>
    public Node book = null!;

    /// <summary>Is left out while the lobby has no table with kavrels.</summary>
    public Node kavrelsPage = null!;

    /// <summary>A line about tables in general; at a table it speaks of that one.</summary>
    public Text costOfMatch = null!;

    public Node previousArrow = null!;
    public Node nextArrow = null!;
    public PageDots dots = null!;
    public Node readMoreButton = null!;

    public int currentPage { get; private set; }

    public override int Depth => Depths.OverlayOverPopups;

    public void SwitchPage(bool nextPage) => ShowPage(currentPage + (nextPage ? 1 : -1));

    public void OnReadMoreClicked() => WebExternalController.Instance.OpenUrl(WebPages.Rules);

    public override void CloseButtonClicked()
    {
        knockSubscription?.Dispose();
        Leave();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        pages = [.. book.Children.Where(page => page != kavrelsPage || RummyModelManager.Instance.HasKavrelMatches)];
        var isAtTable = BaseAsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game;
        readMoreButton.Active = !isAtTable;
        if (isAtTable && RummyModelManager.Instance.GetActiveMatch()?.Match is RummySitAndGoMatch match)
            costOfMatch.Content = $"This match: {MatchCost.Write(match, GameController.Instance.UsedVoucher)}.";
        dots.SetCount(pages.Count);
        ShowPage(0);
        var game = GameController.Instance;
        game.OnKnockPressed += CloseButtonClicked;
        knockSubscription = new(this, () => game.OnKnockPressed -= CloseButtonClicked);
    }

    private void ShowPage(int index)
    {
        currentPage = Math.Clamp(index, 0, pages.Count - 1);
        book.Children.Each(page => page.Active = page == pages[currentPage]);
        previousArrow.Active = currentPage > 0;
        nextArrow.Active = currentPage < pages.Count - 1;
        dots.Light(currentPage);
    }
}
