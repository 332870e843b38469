/*
 * Draws a single card and handles taps that try to put a wild card in its place. Init takes the
 * data and ends in UpdateView, which picks art, colours and marks, largely by whether the card is
 * in colour and whether CanTakeWildcard holds. A tap enters through OnPointerClick and closes the
 * tooltip, opens one with the reason for a refusal, or passes the choice to the set's page for
 * confirmation. The model isn't changed here, and a change made elsewhere shows only after another
 * Init or UpdateView.
 */
using Engine;
using SkiaSharp;

namespace common.collectibles;

/// <summary>A card of the album, in colour if the player has it. While a wild card is being placed, it says whether it can go here.</summary>
[Element]
public sealed class CollectiblesCardItemView : Component, IClick
{
    private const int CardsInSet = 10;
    /// <summary>
    /// Also the highest number of a frame's art, to which UpdateView clamps.
    /// </summary>
    private const int AceRarity = 6;
    private const float MissingOpacity = .6f;

    private static readonly SKColorF ownedInk = new(87 / 255f, 35 / 255f, 1 / 255f);
    private static readonly SKColorF missingInk = new(50 / 255f, 50 / 255f, 50 / 255f);

    private CollectiblesView parentView = null!;
    private CollectiblesSetView? directParentView;
    private CollectiblesPackModel? wildcard;
    private int setModelId;
    private int wildIndex;
    private bool showCardBoom;

    public Picture frame = null!;
    public Picture cardArt = null!;
    public Picture ribbon = null!;
    public Text cardNameText = null!;

    /// <summary>As many are shown as the card's rarity says.</summary>
    public Picture[] kavrels = [];
    public Node iconNew = null!;
    public Node cardBoom = null!;

    /// <summary>Invites the player to put the wild card here.</summary>
    public Node swapYourWild = null!;
    public Picture wildImage = null!;
    public Node wildTooltip = null!;
    public Text wildTooltipText = null!;

    /// <summary>Shows a missing card as it will look once the player has it.</summary>
    public bool isPreview;

    public CollectiblesCardModel? Model { get; private set; }

    public bool cardIsOn => Model is { counter: > 0 };

    /// <summary>
    /// A preview changes only the looks: cardIsOn stays false, so a previewed card can still take a
    /// wild card.
    /// </summary>
    private bool IsInColour => cardIsOn || isPreview;

    /// <summary>
    /// The wild card's maxRarity is the limit, itself included: with 3 it fits missing cards of
    /// rarity 3, but not of 4. Model is read only if there is a wild card, and Init sets both
    /// together.
    /// </summary>
    private bool CanTakeWildcard => wildcard != null && !cardIsOn && Model!.rarity <= wildcard.maxRarity;

    /// <param name="setPage">Null outside the page of its set, where nothing can be put here.</param>
    public void Init(
        CollectiblesCardModel card, int setModelId, CollectiblesView screen, bool showCardBoom,
        CollectiblesSetView? setPage, CollectiblesPackModel? wildcard, int wildIndex)
    {
        (Model, this.setModelId, parentView, this.showCardBoom) = (card, setModelId, screen, showCardBoom);
        (directParentView, this.wildcard, this.wildIndex) = (setPage, wildcard, wildIndex);
        UpdateView();
    }

    public void UpdateView()
    {
        if (Model is not { } card)
            return;
        var missing = IsInColour ? "" : "-missing";
        // A rarity out of range borrows the nearest frame: 0 takes frame 1, and 8 takes frame 6.
        frame.Art = $"album-frame-{Math.Clamp(card.rarity, 1, AceRarity)}{missing}";
        ribbon.Art = "album-ribbon" + missing;
        cardNameText.Content = card.cardName ?? "";
        cardNameText.Color = IsInColour ? ownedInk : missingInk;
        iconNew.Active = card.isNew;
        cardBoom.Active = showCardBoom;
        // A redraw closes an open tooltip, whose reason may no longer hold.
        wildTooltip.Active = false;
        SetCardImage();
        UpdateKavrels();
        SetupSwapWithWild();
    }

    public void SetCardImage()
    {
        var number = parentView.Controller?.LastOpenedAlbumModel?.GetSet(setModelId)?.clientAssetIndex;
        // Turns ids that count from 1 into places from 0 to 9: id 10 gives 9, and id 11 gives 0
        // again.
        var place = (Model!.id - 1) % CardsInSet;
        var art = parentView.cardArtList.FirstOrDefault(name => name == $"card_{number}_{place}");
        if (art == null)
        {
            LoggerController.Error($"card art sprite for card is set: {setModelId} model: {Model.id % CardsInSet} not found");
            // Without art, a missing card hides its picture, while one in colour keeps showing
            // whatever the picture held before.
            cardArt.Node.Active = IsInColour;
            return;
        }
        cardArt.Node.Active = true;
        cardArt.Art = art;
        cardArt.Grey = IsInColour ? 0 : 1;
        cardArt.Opacity = IsInColour ? 1 : MissingOpacity;
    }

    public void UpdateKavrels()
    {
        foreach (var (index, kavrel) in kavrels.Index())
        {
            // Rarity 3 shows the indexes 0 to 2; a rarity above the array's length shows them all.
            kavrel.Node.Active = index < Model!.rarity;
            kavrel.Art = IsInColour ? "icon-kavrel" : "album-kavrel-empty";
        }
    }

    public void SetupSwapWithWild()
    {
        swapYourWild.Active = CanTakeWildcard;
        if (CanTakeWildcard)
            wildImage.Art = WildHeaderDisplayData.ArtOf(wildIndex);
    }

    public bool IsAce() => Model?.rarity >= AceRarity;

    public string? GetCardArt() => cardArt.Art;

    public void OnPointerClick(PointerEvent e)
    {
        // An open tooltip uses up the tap, so it takes another one to try the wild card again.
        if (wildTooltip.Active)
            OnWildTooltipPress();
        else
            OnSwapWithWildClick();
    }

    public void OnSwapWithWildClick()
    {
        if (wildcard == null)
            return;
        if (!CanTakeWildcard)
        {
            // A wild card is refused for one of two reasons, so one flag is enough to pick the
            // text: if the card isn't owned, its rarity must be too high.
            OpenWildTooltip(cardIsOn);
            return;
        }
        Host.Raise(parentView.Controller?.PlayWildcardClick);
        // Passes on the art that SetCardImage set last, so the panel can show the same picture.
        directParentView?.OpenWildConfirmPanel(wildcard, setModelId, wildIndex, Model!, setModelId, GetCardArt());
    }

    public void OpenWildTooltip(bool owned)
    {
        wildTooltipText.Content = owned ? "You already own this card." : "The wild card rarity is not enough to replace this card.";
        wildTooltip.Active = true;
    }

    public void OnWildTooltipPress() => wildTooltip.Active = false;
}
