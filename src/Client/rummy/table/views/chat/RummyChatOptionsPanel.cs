using System.Numerics;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>The chat's menu of moods and phrases. After one of them is sent, all of them rest for a while.</summary>
public sealed class RummyChatOptionsPanel : ChatSlider
{
    private const float LockSeconds = 2.5f;
    private const float RestingOpacity = .4f;

    /// <summary>This near to an end of the list, nothing counts as hidden beyond it.</summary>
    private const float NearEnd = .01f;

    public Node m_TextChatMessagesContainer = null!;
    public Template m_TextChatMessagePrefab = null!;
    public Node m_navIndicatorTop = null!;
    public Node m_navIndicatorBottom = null!;
    public ScrollView m_scroll_rect = null!;

    private readonly List<ButtonsOverViewRummy> clickHelpers = [];

    public bool IsPannelTranformNotClosed => Node.X != slideDistance;

    private ChatController? Chat => Node.GetAbove<ChatController>();

    public void AddChatTextMessagesAndEmojies(IReadOnlyDictionary<int, string> texts)
    {
        clickHelpers.ForEach(helper => helper.InteractableAction -= CheckClickable);
        clickHelpers.Clear();
        m_TextChatMessagesContainer.DestroyChildren();
        foreach (var (id, text) in texts)
        {
            var phrase = m_TextChatMessagePrefab.Open<TableChatText>(m_TextChatMessagesContainer);
            phrase.Init(id, text, OnTextItemClick);
            ShareLock(phrase.Node);
        }
        foreach (var emoji in Node.AllBelow<TableChatEmoji>())
        {
            emoji.Init(OnEmojiClicked);
            ShareLock(emoji.Node);
        }
    }

    public void ClosePanel() => Chat?.CloseChatMenu(true);

    public void OnTextItemClick(int id) => Send(id, isAnimation: false);

    public void OnEmojiClicked(int id) => Send(id, isAnimation: true);

    /// <summary>Also closes the menu, so a tap that sends nothing still does that.</summary>
    public bool AreButtonsInteractableNow()
    {
        ClosePanel();
        return clickHelpers is [{ Clickable: true }, ..];
    }

    public void CheckClickable(bool interactable)
    {
        foreach (var helper in clickHelpers)
        {
            helper.Clickable = interactable;
            helper.Node.GetOrAdd<Group>().Opacity = interactable ? 1 : RestingOpacity;
        }
    }

    /// <param name="position">From 0 at the top of the list to 1 at its bottom.</param>
    public void OnScroll(Vector2 position)
    {
        var scrolls = m_scroll_rect.SeenPart.Y < 1;
        m_navIndicatorTop.Active = scrolls && position.Y >= NearEnd;
        m_navIndicatorBottom.Active = scrolls && position.Y <= 1 - NearEnd;
    }

    protected override void OnStarted()
    {
        AddChatTextMessagesAndEmojies(ChatController.Texts);
        OnScroll(m_scroll_rect.Position);
    }

    protected override void OnEnabled()
    {
        m_scroll_rect.Scrolled += OnScroll;
        // A button that is hidden drops its lock without reporting it.
        CheckClickable(true);
    }

    protected override void OnDisabled() => m_scroll_rect.Scrolled -= OnScroll;

    private void Send(int id, bool isAnimation)
    {
        if (AreButtonsInteractableNow())
            Chat?.SendTextOrAnimation(id, isAnimation);
    }

    // The template's click is the button's first listener, so it sends before this lock falls.
    private void ShareLock(Node button)
    {
        var helper = button.GetOrAdd<ButtonsOverViewRummy>();
        helper.ClickDelay = LockSeconds;
        helper.InteractableAction += CheckClickable;
        clickHelpers.Add(helper);
    }
}
