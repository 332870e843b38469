/*
 * Plays the opening of a pack as one routine, from the glow of the tapped slot to the return of
 * the page. PlayOpenPackSequence_Async works on selectedPack, which the slot's click sets
 * beforehand, and waits in turn for DealCards, which creates the card views, and FlyAway, which
 * sends them off. The slots are restored while the last cards are still in the air, and
 * areSlotsBack lets a tap in that time be kept in nextPack. Once the views are destroyed, the
 * flags are cleared, the follow-up in OnOpeningPackCompleted runs, and OpenNextPack replays the
 * kept tap.
 */
using System.Collections;
using System.Numerics;
using Engine;

namespace common.collectibles;

// A pack glows, flies aside and tears; its cards come out one by one, and then fly to their sets or to the gift.
public sealed partial class CollectiblesPacksView
{
    private const double SecondsBetweenGroups = .7;
    private const int CardsInRow = 5;

    // The grid of the cards, in the units of their container.
    private const float ColumnWidth = 320;
    private const float RowHeight = 420;

    /// <summary>The place of the opened pack, counted from that of the slots' holder, and its turn.</summary>
    public Vector2 openingPosition = new(-707, 0);
    public float openingRotationZ = -6;
    public float openingScale = 1;

    /// <summary>All cards fly at once, instead of one set after another.</summary>
    public bool RANDOM_UNPACKING;

    public Template card = null!;
    public Node _cardsContainer = null!;
    public Badge _cardsCounter = null!;
    public Node _giftPosition = null!;
    public double _glowDuration = 1;
    public double _packFlySpeed = .4;
    public double _beforePopWaitDuration = .5;
    public double _cardFlyDuration = .7;
    public double _pulseDelay = .5;
    public double _afterPopWaitDuration = .5;
    public double _cardFlyToIconDuration = .8;
    public float _cardFlyMaxRandom = .25f;

    private CollectiblesAlbumModel? Album => Controller!.GetCurrentAlbum();

    /// <summary>The places of so many cards around the middle of their container: row by row, each from the right to the left.</summary>
    public static IReadOnlyList<Vector2> GetCardPositions(int total)
    {
        // No cards would give zero rows, and the division for the columns would throw.
        if (total == 0)
            return [];
        // Rounds up to rows of at most five, but splits exactly five cards into 3 above and 2
        // below. Six give 2 rows of 3, and 11 give 3 rows of up to 4.
        var rows = total == CardsInRow ? 2 : (total + CardsInRow - 1) / CardsInRow;
        var columns = (total + rows - 1) / rows;
        var scale = total switch { <= CardsInRow => 1.4f, <= 2 * CardsInRow => 1.1f, _ => 1 };
        return [.. Enumerable.Range(0, total).Select(index =>
        {
            var (row, column) = Math.DivRem(index, columns);
            // Half the empty places of the last row, which moves its cards to the middle. Five
            // cards leave one place empty, so missing is .5, and the lower two lie at x = 1.4 *
            // 320 * (1 - 0 - .5) = 224 and at -224.
            var missing = row == rows - 1 ? (rows * columns - total) / 2f : 0;
            return scale * new Vector2(ColumnWidth * ((columns - 1) / 2f - column - missing), RowHeight * (row - (rows - 1) / 2f));
        })];
    }

    public void PlayOpenPackSequence(CollectiblesOpenPackModel openPack) => Run(PlayOpenPackSequence_Async(openPack));

    public IEnumerator PlayOpenPackSequence_Async(CollectiblesOpenPackModel openPack)
    {
        _closeBtn.Node.Active = false;
        Anim.Play("packOpening");
        foreach (var slot in _packViews)
        {
            slot.SetInteractable(false);
            if (slot != selectedPack)
                slot.FadeOut();
        }
        selectedPack?.FadeOutIndicator();
        selectedPack?.Glow();
        PlayClip("_revealPack");
        yield return Wait.Seconds(_glowDuration);

        selectedPack?.Node.MoveTo(openingPosition, _packFlySpeed, Ease.Sine.In);
        selectedPack?.Node.TurnTo(openingRotationZ, _packFlySpeed, Ease.Sine.In);
        selectedPack?.Node.ScaleTo(openingScale, _packFlySpeed, Ease.Sine.In);
        PlayClip("_movePack");
        yield return Wait.Seconds(_packFlySpeed);

        // Cards without a model are left out here, so the counter and the grid go by this list and
        // not by the length of the answer.
        var dealt = FindCards(openPack);
        selectedPack?.Tear();
        _cardsCounter.Node.Active = true;
        _cardsCounter.Text = $"{dealt.Count}";
        yield return Wait.Seconds(_beforePopWaitDuration);
        yield return Run(DealCards(openPack, dealt));

        Anim.Play("cardsDistributionOpen");
        _cardsCounter.Node.Active = false;
        yield return Wait.Seconds(_afterPopWaitDuration);
        yield return Run(FlyAway(dealt));

        // With packs left, the page's clip brings back the slots and ends the distribution through
        // SetAnimationSequenceDone. Otherwise, or without an album, no trigger is set, and Close
        // ends it after the last card.
        if (!_parentView.InFTUEmode && Album?.numberOfPacks > 0)
            Anim.SetTrigger("CardsDelt");
        else
            OnOpeningPackCompleted = Close;
        ResetView();
        UpdatePacksView();
        // InOpeningAnimation still holds back a tap on a slot, but from here on OpenLater
        // remembers it.
        areSlotsBack = true;
        // The longest a card can take, its random delay plus its flight: 1.05 seconds with the
        // defaults. A shorter wait would let DestroyChildren remove cards in mid-air.
        yield return Wait.Seconds(_cardFlyToIconDuration + _cardFlyMaxRandom);

        _parentView.albumView.UpdateView(null, 0);
        _parentView.giftsBtnView.UpdateView();
        _cardsContainer.DestroyChildren();
        ResetView();
        UpdatePacksView();
        _parentView.CheckForCompletedPopups();
        // Must be cleared before OpenNextPack, whose click would otherwise be put off again.
        InOpeningAnimation = areSlotsBack = false;
        _closeBtn.Node.Active = true;
        SetCloseButtonState(true);
        OnOpeningPackCompleted?.Invoke();
        OpenNextPack();
    }

    /// <summary>What follows the opening that is under way.</summary>
    public Action? OnOpeningPackCompleted { get; set; }

    public IEnumerator RandomWaitAndFly(Node dealtCard, Vector2 target)
    {
        // Each card draws its own delay, from 0 up to _cardFlyMaxRandom seconds, so a group
        // doesn't move as one block.
        yield return Wait.Seconds(Host.Random.NextSingle() * _cardFlyMaxRandom);
        dealtCard.FlyTo(target, _cardFlyToIconDuration);
        dealtCard.Get<Animator>()?.Play("disappearAll");
    }

    /// <summary>A card of the pack while it is shown.</summary>
    private sealed record DealtCard(CollectiblesCardModel Model, CollectiblesDrawingData Drawing)
    {
        public Node View { get; set; } = null!;
    }

    /// <summary>The model has already complained about unknown cards.</summary>
    private List<DealtCard> FindCards(CollectiblesOpenPackModel openPack) =>
    [
        .. from drawing in openPack.collectiblesDrawingsData
           let model = Controller!.GetSet(openPack.albumId, drawing.setId)?.setCards.Find(each => each.id == drawing.cardId)
           where model != null
           select new DealtCard(model, drawing),
    ];

    private IEnumerator DealCards(CollectiblesOpenPackModel openPack, List<DealtCard> cards)
    {
        // With no cards the rarity is null and matches no pack, so the list is empty.
        var packs = Controller!.GetAlbum(openPack.albumId)?.packs.FindAll(pack => !pack.isJoker && pack.maxRarity == cards.FirstOrDefault()?.Model.rarity) ?? [];
        var boom = packs.Find(pack => pack.numberOfBonusCards > 0);
        var places = GetCardPositions(cards.Count);
        var source = selectedPack?.Node.ToCanvas(selectedPack.Node.Size / 2) ?? _cardsContainer.ToCanvas(default);
        // The places are counted from the container's middle, so half its size is taken off the
        // converted point.
        var start = _cardsContainer.FromCanvas(source) - _cardsContainer.Size / 2;
        foreach (var (index, dealt) in cards.Index())
        {
            var view = card.Open<CollectiblesCardItemView>(_cardsContainer);
            dealt.View = view.Node;
            // The cards right after the first count as the bonus: with 2 bonus cards, those at
            // index 1 and 2 get the mark. Without such a pack the comparison with null is false.
            var isBonus = index > 0 && index <= boom?.numberOfBonusCards;
            view.Init(dealt.Model, dealt.Drawing.setId, _parentView, showCardBoom: isBonus, setPage: null, wildcard: null, wildIndex: 0);
            view.Node.Position = start;
            view.Node.MoveTo(places[index], _cardFlyDuration);
            selectedPack?.Pulse();
            _cardsCounter.Text = $"{cards.Count - index - 1}";
            PlayClip("_revealCard");
            // By default shorter than the flight (.5 against .7 seconds), so the next card leaves
            // before this one has landed.
            yield return Wait.Seconds(_pulseDelay);
        }
        // The first card has the pack's rarity. If it names none, the answer does.
        Host.Raise(Controller.OnOpenPackComplete, (boom ?? packs.FirstOrDefault())?.id ?? openPack.packId, false);
    }

    /// <summary>Duplicates go first, then the new cards of each set.</summary>
    private IEnumerator FlyAway(List<DealtCard> cards)
    {
        // Cards that aren't new share the key -1 whatever their set, which makes them one group
        // with one target.
        foreach (var group in cards.GroupBy(dealt => dealt.Drawing.isNew ? dealt.Drawing.setId : -1).OrderBy(group => group.Key))
        {
            var gift = _giftPosition.ToCanvas(_giftPosition.Size / 2);
            // A set without a tile on the album page has no position, so its cards go to the gift
            // too.
            var target = group.Key == -1 ? gift : _parentView.albumView.GetSetIconPosition(group.Key) ?? gift;
            PlayClip("_flyCards");
            foreach (var dealt in group)
                Run(RandomWaitAndFly(dealt.View, target));
            // The flights themselves aren't waited for; this pause alone keeps the groups apart.
            if (!RANDOM_UNPACKING)
                yield return Wait.Seconds(SecondsBetweenGroups);
        }
    }

    private void OpenNextPack()
    {
        // Cleared before the click, so a kept tap is used up even if its slot can't be opened now.
        var next = nextPack;
        nextPack = null;
        if (next is { CanBeOpened: true })
            next.OnClick();
    }

    private void Close()
    {
        // Removes itself, or the next opening would close the page as well, even with packs left.
        OnOpeningPackCompleted = null;
        InDistributionSequence = false;
        _parentView.ClosePacksView();
        _parentView.InFTUEmode = false;
    }

    private void PlayClip(string name) => Controller!.PlaySoundClip("CollectiblesPacksView." + name);
}
