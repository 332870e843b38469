using System.Globalization;
using common;
using common.utils;
using Engine;
using rummy.comm;
using rummy.views;

namespace rummy.controllers;

/// <summary>The quick chat at the table. Nothing is typed: only the number of a phrase or a mood is sent.</summary>
[Element]
public sealed class ChatController : Component
{
    public float slideTime = .15f;

    /// <summary>Looks for the open button below this node.</summary>
    public bool searchForButton = true;

    public OpenChatButton? openChatMenuButton;

    /// <summary>The art of the moods, by their number.</summary>
    public List<string> emojis = ["", "emote-curses", "emote-love-1", "emote-love-2", "emote-angry", "emote-crying", "emote-sleepy"];

    public bool EnableControlsOnReconnect = true;

    private RummyChatOptionsPanel chatMenuPanel = null!;

    /// <summary>Null while no table is on screen.</summary>
    public static ChatController? Instance => Singles.Find<ChatController>();

    /// <summary>The phrases by the number that the other client knows them by.</summary>
    public static IReadOnlyDictionary<int, string> Texts { get; } = new SortedDictionary<int, string>
    {
        [1] = "Hello!",
        [2] = "Good luck",
        [3] = "Thanks",
        [4] = "Wow!",
        [5] = "Surprise!",
        [6] = "LOL",
        [9] = "Well played!",
        [10] = "Almost had it",
        [13] = "Oops...",
        [14] = "I'm done",
        [15] = "Nice move",
        [16] = "Should have won",
        [17] = "Zzzz...",
        [20] = "Noooo...",
        [21] = "Good game",
        [22] = "I got this!",
        [23] = "Yes!",
        [24] = "Please take your turn!",
        [25] = "Lucky!",
    };

    public bool isMenuOpen { get; private set; }

    /// <param name="id">"T" and the number of a phrase.</param>
    /// <returns>Null if there is no such phrase.</returns>
    public static string? GetText(string id)
    {
        if (NumberOf(id) is not { } number)
        {
            LoggerController.Error("text id format does not conform to chat command: " + id);
            return null;
        }
        if (!Texts.TryGetValue(number, out var text))
            LoggerController.Error("wrong id passed in chat command: " + number);
        return text;
    }

    /// <param name="id">"A" and the number of a mood.</param>
    public string? GetEmoji(string id) => NumberOf(id) is > 0 and var number ? emojis.ElementAtOrDefault(number) : null;

    public void OpenChatMenu()
    {
        RummySoundsController.Instance.PlayOpenMenu();
        isMenuOpen = true;
        Slide(showMenu: true, slideTime);
    }

    /// <param name="popupIsShownOrClose">False only puts a panel that is out of place back, at once.</param>
    public void CloseChatMenu(bool popupIsShownOrClose)
    {
        if (isMenuOpen && popupIsShownOrClose)
        {
            RummySoundsController.Instance.PlayCloseMenu();
            isMenuOpen = false;
            Slide(showMenu: false, slideTime);
        }
        else if (chatMenuPanel.IsPannelTranformNotClosed)
        {
            isMenuOpen = false;
            Slide(showMenu: false, 0);
        }
    }

    public void ChatButtonClicked()
    {
        if (isMenuOpen)
            CloseChatMenu(true);
        else
            OpenChatMenu();
    }

    /// <summary>The player's own bubble shows the server's echo. Without a connection it is shown at once, to him alone.</summary>
    public void SendTextOrAnimation(int id, bool isAnimation)
    {
        var number = id.ToString(CultureInfo.InvariantCulture);
        if (RummyGameServerManager.Instance.IsConnected)
        {
            SendEmoji((isAnimation ? "A" : "T") + number);
            return;
        }
        CloseChatMenu(true);
        var hud = TableView.Instance?.TableContentsView;
        if (isAnimation)
            hud?.PlayerFakeAnimation(number);
        else
            hud?.PlayerFakeChat(Texts[id]);
    }

    public void SendEmoji(string id)
    {
        if (isMenuOpen)
            CloseChatMenu(true);
        RummyGameServerManager.Instance.Send(RummyCommandsBuilder.Instance.BuildSendChatCommand(id, ""));
    }

    public void DisableChat() => openChatMenuButton?.button.Reacts = false;

    public void CloseAndHideChat()
    {
        // This also ends a slide that the table's refresh has cut off.
        isMenuOpen = false;
        Slide(showMenu: false, 0);
        ShowControls(false);
    }

    /// <summary>Brings the chat back after a reconnect and for a rematch.</summary>
    public void EnableChatControls()
    {
        if (!EnableControlsOnReconnect)
            return;
        ShowControls(true);
        openChatMenuButton?.button.Reacts = true;
    }

    protected override void OnCreated()
    {
        Singles.Newest(this);
        if (searchForButton)
            openChatMenuButton = Node.GetBelow<OpenChatButton>();
        chatMenuPanel = Node.GetBelow<RummyChatOptionsPanel>() ?? throw new InvalidOperationException($"{this} needs a {nameof(RummyChatOptionsPanel)} below it.");
        this.CloseWithBackKey(() => isMenuOpen, () => CloseChatMenu(true));
    }

    protected override void OnEnabled() => Singles.Find<PopupManager>()?.OnPopupShown += CloseChatMenu;

    protected override void OnDisabled() => Singles.Find<PopupManager>()?.OnPopupShown -= CloseChatMenu;

    private static int? NumberOf(string id) => id.Length > 1 && int.TryParse(id.AsSpan(1), CultureInfo.InvariantCulture, out var number) ? number : null;

    private void Slide(bool showMenu, float seconds)
    {
        chatMenuPanel.Slide(showMenu, seconds);
        openChatMenuButton?.Slide(!showMenu, seconds);
    }

    private void ShowControls(bool show)
    {
        chatMenuPanel.Node.Active = show;
        openChatMenuButton?.Node.Active = show;
    }
}
