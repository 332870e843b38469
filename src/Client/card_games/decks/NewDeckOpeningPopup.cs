using common;
using common.models;
using Engine;

namespace cardGames.views.popups;

/// <summary>Opens the pack of a deck that the player has won, and spreads its court cards and aces.</summary>
public class NewDeckOpeningPopup : PopupBase, IPrizePopup
{
    private const double ShineInterval = 7;
    private const int RanksPerSuit = 13;
    private const int IndexOfJack = 9;

    private static readonly string[] RoyaltyCardsNames =
        [.. Enumerable.Range(0, DeckController.NUMBER_OF_CARDS_IN_DECK).Where(index => index % RanksPerSuit >= IndexOfJack).Select(DeckSheet.FaceName)];

    public Picture packTop = null!;
    public Picture packLeft = null!;
    public Picture packRight = null!;
    public Picture packFront = null!;
    public Picture cardBack = null!;
    public Node m_cards = null!;
    public Text m_deckName = null!;
    public Node clickToOpen = null!;
    public Node clickToContinue = null!;

    private CardDeckModel? deck;
    private Bundle? heldBundle;

    public NewDeckOpeningPopup() => AtEnd(() => heldBundle?.Release());

    private static CardGamesSoundsController Sounds => CardGamesSoundsController.Instance;

    /// <param name="bundle">The popup takes this share over. Without one it shows the installed deck.</param>
    /// <returns>False if the deck can't be shown.</returns>
    public bool SetData(CardDeckModel deckModel, Bundle? bundle)
    {
        deck = deckModel;
        heldBundle = bundle;
        var sheet = bundle == null ? DeckController.Instance.NameToCard : DeckSheet.Of(bundle);
        (Picture Place, string Name)[] pictures =
        [
            (cardBack, DeckSheet.Back), (packTop, "Pack_Top"), (packLeft, "Pack_Side"), (packRight, "Pack_Side"), (packFront, "Pack_Front"),
            .. m_cards.AllBelow<Picture>().Zip(RoyaltyCardsNames),
        ];
        if (sheet == null || !pictures.All(picture => sheet.ContainsKey(picture.Name)))
        {
            LoggerController.Error($"Deck {deckModel.Name} has misconfigured bundle and cannot be shown");
            return false;
        }
        foreach (var (place, name) in pictures)
            place.Art = sheet[name];
        m_deckName.Content = deckModel.Name;
        return true;
    }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        Sounds.PlayDeckRevealIntro(clickToOpen.Active);
    }

    public void OpenDeckClicked()
    {
        clickToOpen.Active = false;
        Sounds.PlayDeckRevealIntro(false);
        Sounds.PlayDeckClick();
        Node.Get<Animator>()!.SetTrigger("OpenDeck");
    }

    public void OpenDeckPackSFX() => Sounds.PlayCardsOut();

    /// <summary>The cards leave the pack one by one for two rows, each of two suits.</summary>
    public void SpreadCards()
    {
        const int perRow = 8;
        Sounds.PlayDeckCardsSpread();
        m_cards.Active = true;
        foreach (var (index, card) in m_cards.Children.Index())
        {
            var fromMiddle = index % perRow - (perRow - 1) / 2f;
            var delay = index * .04;
            card.MoveTo(new(fromMiddle * 200, index / perRow * 290 - 160 + fromMiddle * fromMiddle * 4), .35, Ease.Cubic.Out, delay);
            card.TurnTo(fromMiddle * 2.5f, .35, Ease.Cubic.Out, delay);
        }
    }

    public void FinishOpening()
    {
        Sounds.PlayDeckCardsReveal();
        clickToContinue.Active = true;
        Repeat(0, ShineInterval, Sounds.PlayCardShine, Clock.Real);
    }

    public void ContinueClicked()
    {
        clickToContinue.Active = false;
        Leave();
        CardGamesPopupManager.Instance.ShowCardDeckSelectionPopup(AddMode.ShowAndRemove, deck);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Singles.Find<CardGamesSoundsController>()?.PlayDeckRevealIntro(false);
    }
}
