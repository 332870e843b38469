/*
 * Drives one slot of the pack page, which stands for the packs of a single rarity. The page fills
 * it through UpdateView, and a tap runs OnClick, which hands the opening to the page or asks it to
 * remember the tap. During an opening the page's sequence calls Glow, FadeOut, Pulse and Tear on
 * its slots. That leaves them faded, moved or torn, so the page calls Reset and then UpdateView
 * before they are used again.
 */
using System.Numerics;
using Engine;

namespace common.collectibles;

/// <summary>The packs of one rarity.</summary>
[Element]
public sealed class CollectiblesPackItemView : Component
{
    private const double FadeSeconds = .3;

    private CollectiblesPacksView _parentView = null!;
    private Node? _staticHolder;
    private Vector2 _originalPos;
    private int _rarity;

    public Picture _packImage = null!;

    /// <summary>The next card, which looks out of an opened pack.</summary>
    public Node nextCard = null!;
    public Badge _indicator = null!;
    public Group _indicatorCanvasGroup = null!;
    public Button _btn = null!;
    public Group _canvasGroup = null!;
    public Node _sparks = null!;
    public Node _cardboom = null!;
    public Node _rarityMania = null!;

    private Animator Anim => Node.Get<Animator>()!;

    /// <param name="staticHolder">Holds the slots without packs, and the one that is opened.</param>
    /// <param name="floatingHolder">Holds the slots with packs.</param>
    public void UpdateView(int rarity, int count, CollectiblesPacksView parentView, Node staticHolder, Node floatingHolder)
    {
        (_rarity, _parentView, _staticHolder) = (rarity, parentView, staticHolder);
        // Without a controller or an album the list is empty, and both bonus marks below go out.
        // Jokers are skipped, as the page doesn't count them for its slots either.
        var packs = parentView.Controller?.GetCurrentAlbum()?.packs.FindAll(pack => !pack.isJoker && pack.maxRarity == rarity) ?? [];
        _cardboom.Active = packs.Exists(pack => pack.numberOfBonusCards > 0);
        // The mark of bonus cards goes before that of a better pack.
        _rarityMania.Active = !_cardboom.Active && packs.Exists(pack => pack.rarityManiaBonus > 0);
        // The count comes from the page; the list above serves only the marks.
        var hasPacks = count > 0;
        _packImage.Art = $"album-pack-{rarity}";
        _packImage.Grey = hasPacks ? 0 : 1;
        _packImage.Opacity = hasPacks ? 1 : .35f;
        nextCard.Active = false;
        _indicator.Text = PackCount.Of(count);
        _sparks.Active = hasPacks;
        SetInteractable(hasPacks);
        (hasPacks ? floatingHolder : staticHolder).Attach(Node, keepPlace: true);
    }

    public void OnClick()
    {
        // The page keeps this tap only if the slots are already back, and drops an earlier one.
        if (_parentView.InOpeningAnimation || _parentView.InDistributionSequence)
        {
            LoggerController.Write($"pack of rarity {_rarity} clicked but won't open yet");
            _parentView.OpenLater(this);
            return;
        }
        LoggerController.Write($"pack of rarity {_rarity} clicked and will be opened");
        _parentView.SetCloseButtonState(false);
        _staticHolder?.Attach(Node, keepPlace: true);
        Anim.Play("click");
        // Has to be set before OpenPack, since the opening sequence finds the slot that glows,
        // flies and tears through selectedPack.
        _parentView.selectedPack = this;
        _parentView.OpenPack(_rarity);
        _sparks.Active = false;
    }

    /// <summary>True if a pack lies here, and nothing over it.</summary>
    public bool CanBeOpened => _btn.CanBeUsed && Host.CanClick(Node);

    public void SetInteractable(bool interactable) => _btn.Reacts = interactable;

    public void Glow() => Anim.Play("glow");

    public void Pulse() => Anim.Play("pulse");

    /// <summary>Shows the pack torn open, with a card inside.</summary>
    public void Tear()
    {
        _packImage.Art = $"album-pack-{_rarity}-torn";
        nextCard.Active = true;
    }

    public void FadeOut()
    {
        _canvasGroup.FadeTo(0, FadeSeconds);
        _sparks.Active = false;
    }

    public void FadeOutIndicator() => _indicatorCanvasGroup.FadeTo(0, FadeSeconds);

    public void Reset()
    {
        // Running tweens must stop first, or they would go on changing the values set below.
        Node.CancelTweens();
        _canvasGroup.CancelTweens();
        _indicatorCanvasGroup.CancelTweens();
        _canvasGroup.Opacity = _indicatorCanvasGroup.Opacity = 1;
        Node.Turn = 0;
        Node.Scale = _packImage.Node.Scale = Vector2.One;
        Node.Position = _originalPos;
        // The button stays locked until UpdateView finds packs for it, so Reset has to come before
        // UpdateView, not after.
        SetInteractable(false);
    }

    protected override void OnCreated()
    {
        // Taken once, before an opening moves the node, so that Reset can bring it back.
        _originalPos = Node.Position;
        _btn.Clicked += OnClick;
    }
}
