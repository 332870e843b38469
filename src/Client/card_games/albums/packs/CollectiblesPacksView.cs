using Engine;

namespace common.collectibles;

/// <summary>The page with the packs, one slot for each rarity. How one is opened stands in a file of its own.</summary>
[Element]
public sealed partial class CollectiblesPacksView : Component
{
    private const int Rarities = 6;

    private int m_lastRarityToOpen = -1;
    private CollectiblesView _parentView = null!;

    /// <summary>The slots are back after an opening, whose last cards still fly.</summary>
    private bool areSlotsBack;

    /// <summary>The slot that was tapped meanwhile.</summary>
    private CollectiblesPackItemView? nextPack;

    public Text _message = null!;

    /// <summary>The slot of rarity 1 comes first.</summary>
    public CollectiblesPackItemView[] _packViews = [];
    public Node _staticHolder = null!;
    public Node _floatingHolder = null!;
    public Button _closeBtn = null!;

    public CollectiblesController? Controller { get; private set; }

    /// <summary>The slot that was tapped.</summary>
    public CollectiblesPackItemView? selectedPack { get; set; }

    /// <summary>From the tap until the cards have flown away.</summary>
    public bool InOpeningAnimation { get; set; }

    /// <summary>From the tap until the page has returned to its slots.</summary>
    public bool InDistributionSequence { get; set; }

    private Animator Anim => Node.Get<Animator>()!;

    public void Init(CollectiblesController controller, CollectiblesView screen) => (Controller, _parentView) = (controller, screen);

    public void UpdatePacksView()
    {
        if (Controller?.GetCurrentAlbum() is not { } album)
            return;
        album.SortPacks();
        var counts = new int[Rarities];
        foreach (var pack in album.packs.Where(pack => !pack.isJoker))
        {
            if (pack.maxRarity is >= 1 and <= Rarities)
                counts[pack.maxRarity - 1]++;
            else
            {
                LoggerController.Error("UpdatePacksView --> maxRarity is not in range (1-6). rarity: " + pack.maxRarity);
                _closeBtn.Node.Active = true;
            }
        }
        foreach (var (index, slot) in _packViews.Index())
            slot.UpdateView(index + 1, counts[index], this, _staticHolder, _floatingHolder);
        _message.Content = counts.Sum() > 0 ? "TAP ON AVAILABLE PACK TO OPEN IT" : "let's start collecting card packs to win huge prizes!";
    }

    public void ResetView() => _packViews.Each(slot => slot.Reset());

    public void OpenPack(int rarity)
    {
        if (InOpeningAnimation)
            return;
        m_lastRarityToOpen = rarity;
        InOpeningAnimation = InDistributionSequence = true;
        Controller!.PlaySoundClip("CollectiblesPacksView._clickPack");
        Controller.OpenPack(m_lastRarityToOpen, success =>
        {
            if (!this.IsAlive())
                return;
            _closeBtn.Node.Active = !success;
            if (!success)
                EndOpening();
        }, album: null);
    }

    /// <summary>For a slot that is tapped while the cards of another pack still fly: it opens after them, unless a prize comes in between.</summary>
    public void OpenLater(CollectiblesPackItemView slot)
    {
        if (areSlotsBack)
            nextPack = slot;
    }

    public void SetCloseButtonState(bool interactive) => _closeBtn.Reacts = interactive;

    /// <summary>Called by the page's clip once the slots are back.</summary>
    public void SetAnimationSequenceDone() => InDistributionSequence = false;

    public void OnBackButtonClicked() => _parentView.ClosePacksView();

    public void OnCloseBtnClick() => _parentView.ClosePacksView();

    protected override void OnCreated() => _closeBtn.Clicked += OnBackButtonClicked;

    protected override void OnEnabled() => UpdatePacksView();

    protected override void OnDisabled()
    {
        if (Host.IsEnding)
            return;
        // A hidden page plays nothing to its end, so it must neither keep the slots locked nor the pack that was opened.
        EndOpening();
        Controller?.TakeAwayUsedPack();
        _cardsContainer.DestroyChildren();
        ResetView();
    }

    private void EndOpening()
    {
        InOpeningAnimation = InDistributionSequence = areSlotsBack = false;
        nextPack = null;
        SetCloseButtonState(true);
    }
}
