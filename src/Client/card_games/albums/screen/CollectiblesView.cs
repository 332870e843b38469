using common.models;
using common.views;
using Engine;

namespace common.collectibles;

/// <summary>A finished set or album whose prize waits.</summary>
/// <param name="OrderId">The number of the set's pictures; 0 for the album.</param>
/// <param name="Prize">In coins.</param>
public readonly record struct WaitingPrize(int OrderId, int Id, bool IsSet, long Prize);

/// <summary>
/// The screen of one album: owns its pages and switches between them. The wild cards and what follows the server's answers
/// stand in files of their own.
/// </summary>
[Element]
public sealed partial class CollectiblesView : Component
{
    public enum State { Album, Set, Pack, Gift }

    private readonly Queue<WaitingPrize> prizeCompletedQueue = [];

    public Node mainHeader = null!;
    public Text title = null!;
    public Button infoBtn = null!;
    public Button backBtn = null!;
    public Button wildBackBtn = null!;
    public Button archiveButton = null!;
    public WildCardBtnView? wildCardBtnView;
    public CollectiblesGiftsBtnView giftsBtnView = null!;
    public CollectiblesPacksBtnView packsBtnView = null!;
    public CollectiblesAlbumView albumView = null!;
    public CollectiblesPacksView packsView = null!;
    public CollectiblesSetView setView = null!;
    public CollectiblesGiftView giftView = null!;
    public CollectiblesInfoView infoView = null!;
    public CollectiblesCompletedView completedSetView = null!;
    public CollectiblesCompletedView completedAlbumView = null!;
    public CollectiblesPrizesView prizesView = null!;
    public Node? FTUElayer;
    public AlbumsReactivationPopup? reactivation;

    /// <summary>Names of pictures, as the bundle lists them.</summary>
    public IReadOnlyList<string?> cardArtList { get; internal set; } = [];

    /// <summary>By the number of a set's pictures, less 1.</summary>
    public IReadOnlyList<string?> setIconSpriteList { get; internal set; } = [];

    /// <summary>Raised with the balance after a prize, and the node from which its coins fly.</summary>
    public event Action<CoinBalance, Node>? OnFlyComets;

    /// <summary>Raised with what is to follow the next flight of coins.</summary>
    public event Action<Action>? OnCometsTrailExtraActionSet;

    public CollectiblesAlbumModel? Model { get; private set; }

    public CollectiblesController? Controller { get; private set; }

    /// <summary>The album is the player's first one, and explains itself.</summary>
    public bool InFTUEmode { get; set; }

    public State state { get; private set; }

    /// <summary>Where the gift page returns to.</summary>
    private State statePrevious;

    /// <summary>The packs were opened over the offer of another album, which would look out below them.</summary>
    private bool isReactivationWaiting;

    /// <summary>The screen is closing, and answers that come now find it gone.</summary>
    internal bool HasLeft { get; private set; }

    /// <summary>Something lies over the set page.</summary>
    internal bool IsCovered =>
        new[] { infoView.Node, setView.wildcardSwapConfirmPopup.Node, wildcardView.Node, packsView.Node, giftView.Node }.Any(page => page.IsActive);

    /// <summary>The buttons by which the pages are left.</summary>
    internal IEnumerable<Button> WaysBack =>
        [infoView.closeBtn, setView.wildcardSwapConfirmPopup.exitButton, wildcardView.m_closeButton, packsView._closeBtn, giftView.m_backButton, wildBackBtn, backBtn];

    protected override void OnCreated() => Singles.Newest(this);

    /// <summary>Binds the screen to an album, before it starts.</summary>
    public void Init(CollectiblesAlbumModel album, CollectiblesController controller)
    {
        (Controller, Model) = (controller, album);
        title.Content = album.albumName ?? "";
        packsBtnView.Init(controller);
        giftsBtnView.Init(controller, this);
        packsView.Init(controller, this);
        prizesView.Init(controller);
        if (!album.isAlbumEnded())
            giftView.Init(this, album);
        albumView.Init(album, this);
        foreach (var page in new[] { albumView.Node, packsView.Node, setView.Node, giftView.Node, wildcardView.Node })
            page.Active = false;
        ShowReactivation(album, controller);
        var isCurrent = album == controller.GetCurrentAlbum();
        if (!album.isAlbumEnded())
            wildCardBtnView?.SetData(album, this);
        wildCardBtnView?.Node.Active = !album.isAlbumEnded();
        infoBtn.Node.Active = isCurrent;
        state = State.Album;
    }

    /// <summary>Brings the pages and the buttons up to date, after the album was covered by another popup or a late answer has changed it.</summary>
    public void UpdateViews(CollectiblesAlbumModel album)
    {
        // New cards that are still moving to their places show there afterwards.
        if (!packsView.InOpeningAnimation && !setView.wildcardSwapConfirmPopup.IsSwapping)
            UpdatePages();
        wildCardBtnView?.SetData(album, this);
        packsBtnView.UpdateView(0);
        giftsBtnView.UpdateView();
    }

    public void SetFTUEToolTip() => packsBtnView.SetToolTip();

    public void OnInfoClick() => infoView.Node.Active = true;

    public void OpenPacksView()
    {
        state = State.Pack;
        isReactivationWaiting = reactivation is { Node.Active: true };
        reactivation?.ClosePopup();
        albumView.Node.Active = packsView.Node.Active = true;
        setView.Node.Active = false;
        albumView.Node.Get<Animator>()!.Play("none");
        albumView.UpdateView(null, 0);
    }

    public void ClosePacksView()
    {
        packsView.Node.Active = setView.Node.Active = false;
        ShowAlbumPage(null, 0);
        if (isReactivationWaiting)
            ShowReactivation(Model!, Controller!);
        isReactivationWaiting = false;
    }

    public void OpenGiftView()
    {
        if (albumView.CheckForEndOfAlbum())
            return;
        if (state != State.Gift)
            statePrevious = state;
        state = State.Gift;
        giftView.Node.Active = true;
        giftView.UpdateView(animate: false);
    }

    public void CloseGiftView()
    {
        if (albumView.CheckForEndOfAlbum())
            return;
        if (state == State.Gift)
            state = statePrevious;
        giftView.Node.Active = false;
        backBtn.Reacts = true;
        giftsBtnView.UpdateView();
    }

    public void OpenSetView(CollectiblesSetModel set, CollectiblesPackModel? wildcard, int wildcardIndex)
    {
        if (albumView.CheckForEndOfAlbum() || Controller?.LastOpenedAlbumModel is not { } album)
            return;
        Controller.SetAlbumPage(album.sets.FindIndex(each => each.id == set.id));
        state = State.Set;
        setView.Node.Active = true;
        setView.SetModel(set, this, wildcard, wildcardIndex, changePage: false, makeSound: true);
        albumView.Node.Active = packsView.Node.Active = false;
        // The set would cover all but their edges.
        packsBtnView.Button_HideTooltip();
        giftsBtnView.OnTooltipClick();
    }

    public void CloseSetView()
    {
        if (albumView.CheckForEndOfAlbum())
            return;
        setView.Node.Active = false;
        ShowAlbumPage(wildcard, wildcardIndex);
    }

    /// <summary>Both back buttons.</summary>
    public void OnBackClick()
    {
        if (albumState == CollectiblesAlbumView.AlbumState.WildcardPick)
        {
            if (state == State.Set)
            {
                Host.Raise(Controller?.PlayWildcardClick);
                CloseSetView();
            }
            else
                CloseWilcardAlbumView();
            return;
        }
        switch (state)
        {
            case State.Set: CloseSetView(); break;
            case State.Gift: CloseGiftView(); break;
            default: Controller?.CloseView(); break;
        }
    }

    public string? GetSetClip(int setId)
    {
        var clip = $"CollectiblesView.setSoundsList({setId - 1})";
        if (Host.SoundCues.All.ContainsKey(clip))
            return clip;
        LoggerController.Error("GetSetClip --> counld not find clip for set id: " + setId);
        return null;
    }

    /// <summary>Ends what the screen still has to do, once: it is closing, or has been taken away.</summary>
    internal void Leave()
    {
        if (HasLeft)
            return;
        HasLeft = true;
        if (albumState == CollectiblesAlbumView.AlbumState.WildcardPick || setView.wildcardSwapConfirmPopup.IsSwapping)
            Host.Raise(Controller?.ReturnLobbyMusic);
        Controller?.TakeAwayUsedPack();
    }

    internal void FlyComets(CoinBalance newBalance, Node source) => Host.Raise(OnFlyComets, newBalance, source);

    internal void AfterComets(Action action) => Host.Raise(OnCometsTrailExtraActionSet, action);

    protected override void OnStarted()
    {
        infoBtn.Clicked += OnInfoClick;
        backBtn.Clicked += OnBackClick;
        wildBackBtn.Clicked += OnBackClick;
        albumView.Node.Active = true;
        albumView.UpdateView(null, 0);
        if (Controller?.LastOpenedAlbumModel == null)
        {
            albumView.CheckForEndOfAlbum();
            return;
        }
        prizesView.UpdateView(State.Album, 0);
        albumView.Node.Get<Animator>()!.Play("albumOpen");
        if (InFTUEmode)
            FTUElayer?.Active = true;
    }

    private void UpdatePages()
    {
        if (albumView.Node.IsActive)
            albumView.UpdateView(wildcard, wildcardIndex);
        if (setView.Node.IsActive)
            setView.UpdateSetView(null, changePage: false, makeSound: false);
        if (packsView.Node.IsActive)
            packsView.UpdatePacksView();
        if (wildcardView is { Node.IsActive: true, m_blocker.Active: false })
            wildcardView.ResetView();
        // From the choice of a gift to its collection the page shows that one.
        if (giftView.Node.IsActive && backBtn.Reacts)
            giftView.ResetForContinuesPlay();
    }

    private void ShowAlbumPage(CollectiblesPackModel? wildcard, int wildcardIndex)
    {
        state = State.Album;
        prizesView.UpdateView(State.Album, 0);
        albumView.Node.Active = true;
        albumView.UpdateView(wildcard, wildcardIndex);
    }

    private void ShowReactivation(CollectiblesAlbumModel album, CollectiblesController controller)
    {
        if (reactivation == null || controller.collectiblesModel.reactivationAlbums is not { } earlier)
            return;
        reactivation.Node.Active = earlier.Exists(each => each.state == "I") && album.IsCompleted && !album.isAlbumEnded();
        if (reactivation.Node.Active)
            reactivation.Init(controller, this);
    }
}
