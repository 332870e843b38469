using cardGames.comm;
using cardGames.models;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>Shows the active deck at the table, and opens a menu in which a tap changes it at once.</summary>
[Element]
public class InGameDecksButton : Component
{
    private const string TooltipFlag = "IN_GAME_DECKS_BUTTON_SHOWN";
    private const double TooltipTime = 3;
    private const double SlideTime = .2;

    public Picture deckImage = null!;
    public Node tooltip = null!;
    public Node blocker = null!;
    public Node menuSlider = null!;
    public ScrollView scrollView = null!;
    public Template menuItem = null!;

    private readonly List<InGameDecksMenuItem> menuItems = [];
    private Motion? slide;

    public bool IsMenuOpen { get; private set; }

    private static Dictionary<string, User.DeckData> Owned => ModelManager.Instance.GetUser()?.DeckIDtoData ?? [];

    private static string? ActiveId => ModelManager.Instance.ActiveDeck?.ID;

    private static CardGamesSoundsController Sounds => CardGamesSoundsController.Instance;

    public void ShowActiveDeck() => deckImage.Art = Owned.GetValueOrDefault(ActiveId ?? "") is { View: not "" } deck
        ? deck.View
        : DeckController.BuiltInView(ActiveId);

    /// <summary>Only a player whose flag is 0 gets it, and only once.</summary>
    public void ShowTooltip()
    {
        if (tooltip.Active || ServerPlayerStateController.Instance.GetInt(TooltipFlag, -1) != 0)
            return;
        tooltip.Active = true;
        Delay(TooltipTime, () =>
        {
            tooltip.Active = false;
            ServerPlayerStateController.Instance.Set(TooltipFlag, 1);
        });
    }

    public virtual void Button_Clicked()
    {
        if (IsMenuOpen)
            return;
        CreateMenuItems();
        Sounds.PlayDeckButton();
        Slide(open: true);
        SetMenuItemsState(ActiveId);
    }

    public void Button_CloseMenu()
    {
        if (!IsMenuOpen)
            return;
        Sounds.PlayDeckButton();
        Slide(open: false);
    }

    public void Button_ScrollUp() => Scroll(-1);

    public void Button_ScrollDown() => Scroll(+1);

    public void SetSelected(string ID)
    {
        SetMenuItemsState(ID);
        DeckController.Instance.LoadDeck(Owned.GetValueOrDefault(ID)?.CardDeckModel);
        Sounds.PlayDeckSwish();
        CardGamesCommManager.Instance.SetPreferredDeck(ID);
        Slide(open: false);
    }

    protected override void OnCreated()
    {
        var decks = DeckController.Instance;
        decks.OnDeckChanged += ShowActiveDeck;
        AtEnd(() => decks.OnDeckChanged -= ShowActiveDeck);
        this.CloseWithBackKey(() => IsMenuOpen, Button_CloseMenu);
    }

    /// <summary>The classic deck comes first, then the newest. A rematch keeps the table, and the player may have bought a deck before it.</summary>
    private void CreateMenuItems()
    {
        if (menuItems.Count == Owned.Count)
            return;
        menuItems.ForEach(item => item.Node.DestroyNow());
        menuItems.Clear();
        foreach (var (id, deck) in Owned.Take(1).Concat(Owned.Skip(1).Reverse()))
        {
            var item = menuItem.Open<InGameDecksMenuItem>(scrollView.Content);
            item.Node.Name = "Deck " + id;
            item.SetData(id, deck.Title, deck.View);
            item.SetSelected += SetSelected;
            menuItems.Add(item);
        }
    }

    private void SetMenuItemsState(string? id)
    {
        menuItems.ForEach(item => item.SetState(item.ID == id));
        if (menuItems.Find(item => item.ID == id) is { } selected)
            scrollView.Show(selected.Node, atOnce: true);
    }

    private void Scroll(int direction)
    {
        Sounds.PlayDeckSwitch();
        scrollView.ScrollBy(new(0, direction * scrollView.Node.Height / 2));
    }

    private void Slide(bool open)
    {
        IsMenuOpen = blocker.Active = open;
        menuSlider.Active = true;
        slide?.Cancel();
        slide = menuSlider.MoveXTo(open ? 24 : -menuSlider.Width, SlideTime, Ease.Quad.In).Then(() => menuSlider.Active = open);
    }
}

/// <summary>One deck in the table's menu.</summary>
[Element]
public sealed class InGameDecksMenuItem : Component
{
    public Picture titleImage = null!;
    public Picture viewImage = null!;
    public Node selectedState = null!;

    public event Action<string>? SetSelected;

    public string ID { get; private set; } = "";

    /// <summary>An empty name stands for a picture that is missing.</summary>
    public void SetData(string id, string title, string view)
    {
        ID = id;
        titleImage.Art = title == "" ? null : title;
        viewImage.Art = view == "" ? null : view;
    }

    public void SetState(bool selected) => selectedState.Active = selected;

    public void Button_OnClick() => Host.Raise(SetSelected, ID);
}
