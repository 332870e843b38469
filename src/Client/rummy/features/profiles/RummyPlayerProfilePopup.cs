/*
 * Fills the profile popup for one user and handles its buttons. Init comes first: it decides
 * whether the profile is the player's own and whether he may edit it, and sets user and isPlayer,
 * on which the later steps rest. Name, avatar, coins and flag are drawn at once from the models,
 * while the deck's picture and the statistics may arrive later and check that the popup still
 * lives. Handlers added to shared objects are removed through AtEnd.
 */
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.comm;
using cardGames.models;
using cardGames.views;
using common;
using common.facebook;
using common.facebook.views;
using common.models;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views.popups;

/// <summary>Shows the player or his opponent: avatar, name, flag, level, deck and statistics.</summary>
public partial class RummyPlayerProfilePopup : PopupBase
{
    public Text m_title = null!;
    public Text clientName = null!;
    public Button m_nameButton = null!;
    public Node m_pen = null!;
    public Text coinsBalance = null!;
    public Picture flag = null!;
    public MAvatarView m_mavatarView = null!;
    public Node editButtonOnAvatar = null!;
    public Badge newAvatarItems = null!;
    public Node m_deck = null!;
    public Node m_deckButton = null!;
    public Picture m_card_deck_image = null!;
    public Node m_deckLoadingIndication = null!;
    public FacebookButton m_facebook_button = null!;
    public Node albumArchiveButton = null!;
    public NameEditToolTipView m_nameEditToolTip = null!;
    public Node m_nameEditBlackBG = null!;

    private User? user;
    private bool isPlayer;

    private static RummyModelManager Store => RummyModelManager.Instance;

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    /// <param name="user">Null for the player's own profile.</param>
    public void Init(User? user, bool editableClient)
    {
        isPlayer = user == null;
        // Without an argument the player's own model is taken. If that is missing too, Init stops
        // here, so the field is set for all that follows.
        this.user = user ?? Store.GetUser() ?? throw new InvalidOperationException("no user data passed to show");
        var isEditable = isPlayer && editableClient;
        m_title.Content = isPlayer ? "My Profile" : "Profile";
        editButtonOnAvatar.Active = m_pen.Active = m_nameButton.Enabled = isEditable;
        albumArchiveButton.Active = isEditable && this.user.GetLevel() >= CardGamesCollectiblesController.Instance.Basecontroller.MinCollectiblesLevel;
        m_facebook_button.Node.Active = isEditable && !FacebookController.Instance.IsLoggedIn();
        ShowConnectButton();
        ShowAndFollowCoins(this.user);
        // Must be set before SetOneTimeDataForOtherUser, which fetches no picture while the deck
        // is hidden.
        m_deck.Active = MultiAppManager.GetApp() != MultiAppManager.App.Tessora;
        m_deckButton.Active = isPlayer;

        // The opponent's name at the table goes before the nickname in his model, which serves
        // when there is no table or no such player.
        clientName.WriteName(isPlayer ? this.user.Nickname : Store.GetTable()?.GetPlayer(1)?.GetName() ?? this.user.Nickname);
        m_mavatarView.SetAvatarModel(this.user.GetMAvatar());
        ShowFlag(this.user.GetCountry());
        ShowLevel(this.user);
        // Passes the argument, not the field, because null is what selects the player's active
        // deck.
        SetOneTimeDataForOtherUser(user);
        LoadStats(this.user);
        if (!isEditable || this.user.GetMAvatar() is not { } avatar)
            return;
        avatar.OnModelChanged += UpdateNewAvatarItemsNotification;
        AtEnd(() => avatar.OnModelChanged -= UpdateNewAvatarItemsNotification);
        // The event tells only of later changes, so the first count is drawn by hand.
        UpdateNewAvatarItemsNotification(avatar, fullChange: false);
    }

    /// <summary>Shows the deck of that user; with null, the player's.</summary>
    public void SetOneTimeDataForOtherUser(User? user)
    {
        var deck = user == null ? Store.ActiveDeck : user.DeckModel;
        // An address made only of quotation marks is empty after the trim and counts like a
        // missing deck: the built-in view is shown.
        var address = deck?.InventoryViewAddr.Trim('"') ?? "";
        if (address == "" || !m_deck.Active)
        {
            ShowDeck(DeckController.BuiltInView(deck?.ID));
            return;
        }
        DeckController.GetPicture(address, "Failed to get deck inventory image from - " + address, picture =>
        {
            if (this.IsAlive())
                ShowDeck(picture);
        });
    }

    public void OpenAvatarSelectionScreen() => Popups.ShowAvatarSelectionPopup();

    public void Button_OpenDecksSelectionPopup() => Popups.ShowCardDeckSelectionPopup(AddMode.ShowAndRemove, newDeck: null);

    public void Button_OpenAlbumsArchive() => Popups.ShowAlbumsArchive();

    public void ShowNameEditTooltip()
    {
        m_nameEditBlackBG.Active = true;
        m_nameEditToolTip.Init(user?.Nickname ?? "", OnNicknameChanged);
    }

    public void FacebookButtonClicked()
    {
        // A login made since the button was shown leaves nothing to do but hide it.
        if (FacebookController.Instance.IsLoggedIn())
        {
            m_facebook_button.Node.Active = false;
            return;
        }
        m_facebook_button.SetMode(FacebookButton.ButtonMode.Waiting);
        LobbyController.Instance.FBLogin(success =>
        {
            if (!this.IsAlive())
                return;
            if (success)
                Leave();
            else
                ShowConnectButton();
        });
    }

    public override void CloseButtonClicked() => Leave();

    protected override void OnCreated()
    {
        base.OnCreated();
        // The local keeps hold of the object that was subscribed to, so the handler is taken off
        // the same one.
        var game = GameController.Instance;
        game.OnKnockPressed += CloseButtonClicked;
        AtEnd(() => game.OnKnockPressed -= CloseButtonClicked);
    }

    /// <summary>
    /// The gift is shown only if the bonus exists and its IsEntitled is false; with no bonus the
    /// pattern fails.
    /// </summary>
    private void ShowConnectButton() =>
        m_facebook_button.SetMode(FacebookButton.ButtonMode.Connect, showGift: Store.FindBonus(Bonus.BonusTypes.FacebookConnect, subType: 0) is { IsEntitled: false });

    /// <summary>A late payment may bring coins at any time.</summary>
    private void ShowAndFollowCoins(User shown)
    {
        coinsBalance.Node.Active = isPlayer;
        Show();
        shown.OnBalanceChange += Show;
        AtEnd(() => shown.OnBalanceChange -= Show);

        void Show() => coinsBalance.Content = $"<sprite=0> {shown.GetCoins():#,##0}";
    }

    private void ShowDeck(string? picture)
    {
        // A null picture leaves the present art, and the loading sign goes in either case.
        m_card_deck_image.Art = picture ?? m_card_deck_image.Art;
        m_card_deck_image.Node.Active = true;
        m_deckLoadingIndication.Active = false;
    }

    private void ShowFlag(string? code)
    {
        // These codes skip FlagLoader, which would log an error for them. ShowStats calls again
        // with the country from the statistics, and that replaces the one from the user.
        flag.Art = code is null or "" or "CBA" ? null : FlagLoader.GetFlag(code);
        flag.Node.Active = flag.Art != null;
    }

    private void UpdateNewAvatarItemsNotification(MAvatarModel model, bool fullChange)
    {
        newAvatarItems.Count = model.NewItemCount;
        newAvatarItems.Node.Active = model.NewItemCount > 0;
    }

    private void OnNicknameChanged(string newName, bool hasChanged)
    {
        m_nameEditBlackBG.Active = false;
        if (!hasChanged || user?.GetMAvatar() is not { } avatar)
            return;
        avatar.NickName = newName;
        clientName.WriteName(newName);
        // Comes after the new name is set, so that listeners read it.
        avatar.FireOnModelChangedEvent(false);
        CardGamesCommManager.Instance.UpdateUserAvatar(avatar, newName, null);
    }
}
