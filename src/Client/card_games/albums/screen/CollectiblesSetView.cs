/*
 * Shows one set's title and cards, and follows the album from page to page. SetModel stores the
 * screen and the wild card, draws the set and subscribes to the album. After that, turning a page
 * only calls the album's SetPage, and the redraw arrives through onAlbumPageChange and
 * OnChangePage. Both ways lead to UpdateSetView, and the subscription is dropped whenever the node
 * is disabled.
 */
using System.Collections;
using common.utils;
using Engine;

namespace common.collectibles;

/// <summary>The page of one set with its cards. Arrows and flicks turn to the next.</summary>
[Element]
public sealed class CollectiblesSetView : Component
{
    private const double TitleOutSeconds = .3;

    /// <summary>All its sets have one sound.</summary>
    private const int AssetWithOneSound = 2;

    private CollectiblesView? parentView;
    private int wildcardIndex;
    private CollectiblesPackModel? wildcard;
    private Subscription? pageSubscription;
    private Routine? titleChange;

    public Node setTitle = null!;
    public Text setName = null!;
    public Picture setIcon = null!;
    public Node completed = null!;

    /// <summary>In the order of the cards. Those that the set doesn't need are hidden.</summary>
    public CollectiblesCardItemView[] cardViews = [];
    public Button leftBtn = null!;
    public Button rightBtn = null!;

    /// <summary>A page button that can't be used is hidden.</summary>
    public bool m_shouldHideButtons;
    public WildCardSwapPopup wildcardSwapConfirmPopup = null!;
    public WildCardGlowScript wildGlow = null!;

    public CollectiblesSetModel? Model { get; private set; }

    private CollectiblesAlbumModel? Album => parentView?.Controller?.LastOpenedAlbumModel;

    /// <summary>
    /// The screen is stored first because UpdateSetView returns without it, and listening comes
    /// last because ListenToAlbum does nothing while Model is null.
    /// </summary>
    public void SetModel(CollectiblesSetModel set, CollectiblesView screen, CollectiblesPackModel? wildcard, int wildcardIndex, bool changePage, bool makeSound)
    {
        (parentView, this.wildcard, this.wildcardIndex) = (screen, wildcard, wildcardIndex);
        UpdateSetView(set, changePage, makeSound);
        ListenToAlbum();
    }

    /// <param name="set">Null for the one that is shown.</param>
    public void UpdateSetView(CollectiblesSetModel? set, bool changePage, bool makeSound)
    {
        // Each answer with the album's data makes new sets.
        Model = set ?? Album?.GetSet(Model?.id ?? 0) ?? Model;
        if (Model is not { } shown || parentView is not { } screen)
            return;
        var isPicking = screen.albumState == CollectiblesAlbumView.AlbumState.WildcardPick;
        if (isPicking)
            wildGlow.StartGlow(wildcardIndex);
        else
            wildGlow.EndGlow();
        // The header of the wild card has the title's place.
        setTitle.Active = !isPicking;
        SetCompletedView(shown.IsCompleted);
        UpdateCards();
        UpdateLeftRightButtons();
        screen.prizesView.UpdateView(CollectiblesView.State.Set, shown.id);
        // When only the cards are shown anew, the title stays, unless it was just changing.
        var showsTitle = set != null || titleChange is { IsRunning: true };
        // IsRunning has to be read before this Stop, or a change that was cut short would go
        // unnoticed. A refresh in the middle of one then calls ShowTitle at once; otherwise the
        // title would stay out.
        titleChange?.Stop();
        if (changePage)
            titleChange = Run(ChangeTitle());
        else if (showsTitle)
            ShowTitle();
        if (makeSound)
        {
            var hasOneSound = Album?.clientAsset == AssetWithOneSound;
            screen.Controller!.PlaySoundClip(hasOneSound ? "CollectiblesView.collectionClickSound" : screen.GetSetClip(shown.clientAssetIndex));
        }
    }

    /// <summary>
    /// Goes by the views, not the cards: with 10 views and 8 cards the last two views are hidden.
    /// Model and parentView must be set by then.
    /// </summary>
    public void UpdateCards()
    {
        foreach (var (index, view) in cardViews.Index())
        {
            var card = Model!.setCards.ElementAtOrDefault(index);
            view.Node.Active = card != null;
            if (card != null)
                view.Init(card, Model.id, parentView!, showCardBoom: false, this, wildcard, wildcardIndex);
        }
    }

    public void UpdateLeftRightButtons()
    {
        if (Album is not { } album)
            return;
        leftBtn.Reacts = album.page > 0;
        // Pages count from 0, and the smaller of the two counts is the limit: with 12 sets and a
        // numberOfSets of 10, page 9 is the last, as 9 + 1 < 10 fails.
        rightBtn.Reacts = album.page + 1 < Math.Min(album.sets.Count, album.numberOfSets);
        foreach (var button in new[] { leftBtn, rightBtn })
            button.Node.Active = button.Reacts || !m_shouldHideButtons;
    }

    /// <summary>
    /// Flicks call this as well as the arrow, so it checks the arrow's Reacts itself, and an arrow
    /// that is switched off stops both. An album that has ended isn't turned either.
    /// </summary>
    public void OpenPreviousPage()
    {
        if (leftBtn.Reacts && Album is { } album && !parentView!.albumView.CheckForEndOfAlbum())
            album.SetPage(album.page == 0 ? album.sets.Count - 1 : album.page - 1);
    }

    public void OpenNextPage()
    {
        if (rightBtn.Reacts && Album is { } album && !parentView!.albumView.CheckForEndOfAlbum())
            album.SetPage((album.page + 1) % album.sets.Count);
    }

    public void OnChangePage(CollectiblesSetModel set) => UpdateSetView(set, changePage: true, makeSound: true);

    public void SetCompletedView(bool isCompleted) => completed.Active = isCompleted;

    public void OpenWildConfirmPanel(CollectiblesPackModel wildcard, int setId, int wildcardIndex, CollectiblesCardModel card, int setModelID, string? cardArt)
    {
        if (parentView!.albumView.CheckForEndOfAlbum())
            return;
        wildcardSwapConfirmPopup.Node.Active = true;
        wildcardSwapConfirmPopup.UpdateView(parentView, wildcard, setId, wildcardIndex, card, setModelID, cardArt);
    }

    /// <summary>A wild card has been swapped: it leaves the album, and the choice is over.</summary>
    public void PlayWildcardTradeAnimation(CollectiblesOpenPackModel openPack)
    {
        var screen = parentView!;
        Host.Raise(screen.Controller!.OnOpenPackComplete, openPack.packId, true);
        (wildcard, wildcardIndex) = (null, 0);
        screen.ResetWilcardView();
        screen.albumView.UpdateView(null, 0);
        screen.giftsBtnView.UpdateView();
        screen.CloseWildCardPopup();
        // UpdateSetView hid the title for the pick and isn't called here, so the title is brought
        // back directly.
        setTitle.Active = true;
    }

    protected override void OnCreated()
    {
        leftBtn.Clicked += OpenPreviousPage;
        rightBtn.Clicked += OpenNextPage;
    }

    /// <summary>
    /// Enabling the node again resumes listening with the set still in Model. The first time Model
    /// is null, and SetModel does it instead.
    /// </summary>
    protected override void OnEnabled() => ListenToAlbum();

    protected override void OnDisabled() => pageSubscription?.Dispose();

    private void ListenToAlbum()
    {
        pageSubscription?.Dispose();
        if (Model == null || Album is not { } album)
            return;
        album.onAlbumPageChange += OnChangePage;
        // The lambda keeps this very album, so the handler is taken off the one it was added to,
        // even if LastOpenedAlbumModel is another by then.
        pageSubscription = new(this, () => album.onAlbumPageChange -= OnChangePage);
    }

    /// <summary>
    /// The old name and icon stay for the 0.3 seconds of the out animation. Model already holds the
    /// new set, from which ShowTitle then fills both.
    /// </summary>
    private IEnumerator ChangeTitle()
    {
        setTitle.Get<Animator>()!.Play("out");
        yield return Wait.Seconds(TitleOutSeconds);
        ShowTitle();
    }

    private void ShowTitle()
    {
        setTitle.Get<Animator>()!.Play("in");
        setName.Content = Model!.setName ?? "";
        setIcon.Art = parentView!.setIconSpriteList.ElementAtOrDefault(Model.clientAssetIndex - 1);
    }
}
