using System.Collections;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.models;
using Engine;
using rummy.controllers;

namespace cardGames.views.popups;

/// <summary>Shows the player's decks, three to a page. The chosen one is installed when the popup is closed.</summary>
public class CardDeckSelectionPopup : PopupBase
{
    private const int DECKS_PER_PAGE = 3;

    public Template m_deckItem = null!;
    public Template m_pageDot = null!;
    public Node m_container = null!;
    public Node m_comingSoonDeck = null!;
    public Node m_btnLeft = null!;
    public Node m_btnRight = null!;
    public Node m_indicationContainer = null!;
    public Node m_waiting_holder = null!;

    private readonly List<CardDeckSelectionItem> m_deckItems = [];
    private CardDeckSelectionItem? m_activeDeckItem;
    private int m_currentPage;
    private int decksLoadingCounter;
    private bool hasAnswer;
    private bool hasFailed;
    private bool hasEntered;

    private static CardGamesSoundsController Sounds => CardGamesSoundsController.Instance;

    private int PageCount => (m_container.Children.Count + DECKS_PER_PAGE - 1) / DECKS_PER_PAGE;

    private bool IsGone => !this.IsAlive() || IsClosing || hasFailed;

    /// <param name="newDeck">A deck that the player has just got; it is shown and chosen.</param>
    public void SetData(CardDeckModel? newDeck)
    {
        var client = CardGamesCommManager.Instance.Node.Get<RestClient>()!;
        client.NetworkErrorCallback += OnNetworkIssue;
        AtEnd(() => client.NetworkErrorCallback -= OnNetworkIssue);
        CardGamesCommManager.Instance.GetOwnedCardDecks((success, answer) => ShowInventory(success, answer, newDeck));
    }

    public void Button_NextPage() => TurnPage(+1);

    public void Button_PreviousPage() => TurnPage(-1);

    public void ClosePopup()
    {
        if (IsGone)
            return;
        Sounds.PlayDeckButton();
        Leave();
        DeckController.Instance.LoadDeck(m_activeDeckItem?.DeckModel, deckId => DeckController.Instance.LoadDeckCompleted(deckId, askedFrom: this));
    }

    public override void CloseButtonClicked() => ClosePopup();

    public override void OnEnterAnimDone()
    {
        hasEntered = true;
        base.OnEnterAnimDone();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var background = BackgroundController.Instance;
        background.OnBackFromBackground += OnGoingBackFromBackground;
        background.OnSessionTimeout += Leave;
        AtEnd(() =>
        {
            background.OnBackFromBackground -= OnGoingBackFromBackground;
            background.OnSessionTimeout -= Leave;
        });
    }

    private void OnGoingBackFromBackground(bool sessionTimeout, TimeSpan backgroundTime)
    {
        // The time-out that follows would stop the deck's download. The new login installs whatever deck is saved.
        if (sessionTimeout && m_activeDeckItem?.DeckModel.ID is { } chosen && chosen != DeckController.Instance.lastLoadedDeckID)
            CardGamesCommManager.Instance.SetPreferredDeck(chosen);
        else
            ClosePopup();
    }

    private void OnNetworkIssue(NetworkError error)
    {
        if (!hasAnswer)
            Leave();
    }

    private void ShowInventory(bool success, JsonNode? answer, CardDeckModel? newDeck)
    {
        hasAnswer = true;
        if (IsGone)
            return;
        if (DeckController.ReadInventory(success, answer) is not { } owned)
        {
            Fail("The decks inventory cannot be shown right now. Please try again later.");
            return;
        }
        owned.Reverse();
        CardDeckModel[] decks =
        [
            new() { ID = DeckController.DEFAULT_DECK_ID, Name = "Classic" },
            new() { ID = DeckController.DEFAULT_DECK_ID_2, Name = "DefaultDeck_2" },
            .. owned,
        ];
        m_deckItems.AddRange(decks.Select(_ => m_deckItem.Open<CardDeckSelectionItem>(m_container)));
        m_comingSoonDeck.MoveTo(decks.Length);
        foreach (var (item, deck) in m_deckItems.Zip(decks))
            item.SetData(deck, UpdateVisualActiveDeckCallback, DeckInventoryItemSetDataCompleted);
        for (var page = 0; page < PageCount && PageCount > 1; page++)
            m_pageDot.Open(m_indicationContainer);

        var fresh = ItemOf(newDeck?.ID);
        ShowPage(fresh == null ? 0 : m_deckItems.IndexOf(fresh) / DECKS_PER_PAGE);
        if (fresh != null)
            Run(ChooseWhenSeen(m_activeDeckItem = fresh));
        else if ((ItemOf(ModelManager.Instance.ActiveDeck?.ID) ?? ItemOf(DeckController.Instance.lastLoadedDeckID)) is { } active)
            UpdateVisualActiveDeckCallback(active);
    }

    /// <summary>Whoever closes the popup before that has the new deck all the same.</summary>
    private IEnumerator ChooseWhenSeen(CardDeckSelectionItem deck)
    {
        yield return Wait.Until(() => hasEntered && m_container.Active);
        if (!IsGone)
            deck.Button_SelectDeck();
    }

    private CardDeckSelectionItem? ItemOf(string? deckId) => m_deckItems.Find(item => item.DeckModel.ID == deckId);

    private void UpdateVisualActiveDeckCallback(CardDeckSelectionItem item)
    {
        m_activeDeckItem?.SetSelectedDeck(false);
        m_activeDeckItem = item;
        item.SetSelectedDeck(true);
    }

    private void DeckInventoryItemSetDataCompleted(bool success)
    {
        if (IsGone)
            return;
        if (!success)
        {
            Fail("There was an error getting your decks.\nPlease try again later");
            return;
        }
        if (++decksLoadingCounter < m_deckItems.Count)
            return;
        m_waiting_holder.Active = false;
        m_container.Active = true;
        ModelManager.Instance.NewDecks = 0;
        CardGamesStateController.Instance.ClearNumberOfNewDecks();
    }

    private void Fail(string message)
    {
        hasFailed = true;
        PopupTiming.Instance.ShowAnswer(() => PopupManager.Instance.ShowMessagePopup(message, AddMode.ShowAndKeep), askedFrom: this);
    }

    private void TurnPage(int by)
    {
        ShowPage(Math.Clamp(m_currentPage + by, 0, PageCount - 1));
        Sounds.PlayDeckSwitch();
    }

    private void ShowPage(int page)
    {
        m_currentPage = page;
        m_btnLeft.Active = page > 0;
        m_btnRight.Active = page < PageCount - 1;
        foreach (var (index, item) in m_container.Children.Index())
            item.Active = index / DECKS_PER_PAGE == page;
        foreach (var (index, dot) in m_indicationContainer.Children.Index())
            dot.Children[0].Active = index == page;
    }
}
