/*
 * Draws one set's tile and opens the set's page when it is tapped. Init supplies the set and the
 * screen, UpdateView redraws the tile, and a tap hands the set and any wild card to the screen's
 * OpenSetView. UpdateView first shows plain progress, and ShowLock afterwards takes away what a
 * covered set must not show, so that order matters.
 */
using Engine;

namespace common.collectibles;

/// <summary>One set on the album's page: its icon, how many of its cards there are, and whether a wild card would help.</summary>
[Element]
public sealed class CollectiblesSetItemView : Component
{
    private const double TapSeconds = .5;

    private CollectiblesSetModel? model;
    private CollectiblesView parentView = null!;
    private CollectiblesPackModel? m_wildcard;
    private int m_wildcardIndex;

    public Picture setIcon = null!;
    public Text setName = null!;
    public Node completedIcon = null!;
    public Node newIcon = null!;
    public Node progressBarContainer = null!;
    public ProgressBar progressBar = null!;
    public Text progressBarText = null!;

    /// <summary>Covers a set that can't be opened, or that the wild card can't help.</summary>
    public Node lockedSet = null!;

    /// <summary>The wild card completes the set.</summary>
    public Node completeSetIndication = null!;

    public Node insufficientRarityIndication = null!;

    public int setId => model?.id ?? 0;

    public void Init(CollectiblesSetModel set, CollectiblesView screen) => (model, parentView) = (set, screen);

    public void UpdateView(bool isLocked, CollectiblesPackModel? wildcard, int wildcardIndex)
    {
        if (model is not { } set)
            return;
        setIcon.Art = parentView.setIconSpriteList.ElementAtOrDefault(set.clientAssetIndex - 1);
        setName.Content = set.setName ?? "";
        newIcon.Active = set.hasNewCard;
        var isCompleted = set.IsCompleted;
        completedIcon.Active = isCompleted;
        progressBarContainer.Active = !isCompleted;
        // The Max keeps an empty set from dividing by 0; 3 of 12 cards fill 0.25 of the bar.
        progressBar.Amount = (float)set.setCounter / Math.Max(1, set.setCards.Count);
        progressBarText.Content = $"{set.setCounter}/{set.setCards.Count}";
        if (parentView.Controller?.GetCurrentAlbum() == null)
        {
            parentView.albumView.CheckForEndOfAlbum();
            return;
        }
        (m_wildcard, m_wildcardIndex) = (wildcard, wildcardIndex);
        completeSetIndication.Active = insufficientRarityIndication.Active = false;
        if (wildcard == null)
        {
            if (isLocked)
                completedIcon.Active = false;
            ShowLock(isLocked);
            return;
        }
        var replaceable = set.CardsLeftUnderRarity(wildcard.maxRarity + 1);
        insufficientRarityIndication.Active = !isCompleted && replaceable == 0;
        // One replaceable card isn't enough: it must also be the only one missing. With two cards
        // missing and one of them replaceable, neither indication shows, and the set stays
        // uncovered unless isLocked is true.
        completeSetIndication.Active = !isCompleted && replaceable == 1 && set.CardsLeft() == 1;
        ShowLock(isLocked || isCompleted || replaceable == 0);
    }

    public void OpenSetView()
    {
        Node.Get<Animator>()!.Play("click");
        if (m_wildcard != null)
            Host.Raise(parentView.Controller?.PlayWildcardClick);
        StopRoutines();
        // The fields are read when the delay ends, not at the tap, so an UpdateView in between
        // decides which wild card goes along.
        Delay(TapSeconds, () =>
        {
            // Another page may have been opened in the meantime, also over this one.
            if (model != null && Node.IsActive && !parentView.IsCovered)
                parentView.OpenSetView(model, m_wildcard, m_wildcardIndex);
        });
    }

    protected override void OnCreated() => Node.Get<Button>()!.Clicked += OpenSetView;

    private void ShowLock(bool isLocked)
    {
        lockedSet.Active = isLocked;
        if (!isLocked)
            return;
        newIcon.Active = false;
        // Under the cover the bar stays only for an unfinished set in which the wild card can
        // replace nothing, so UpdateView must set that indication before it calls ShowLock.
        progressBarContainer.Active = m_wildcard != null && insufficientRarityIndication.Active;
    }
}
