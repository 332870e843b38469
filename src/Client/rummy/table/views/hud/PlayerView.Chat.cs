using common;
using Engine;
using rummy.controllers;
using static cardGames.views.MAvatarView;

namespace rummy.views;

// What the seat says: texts in a bubble, and moods of the avatar.
public sealed partial class PlayerView
{
    private const float ChatSeconds = 2.5f;
    private const float PassSeconds = 3;
    private const float OwnChatSeconds = 5;

    private static readonly Dictionary<string, AvatarAnimationStateTrigger> Emotes = new()
    {
        ["A1"] = AvatarAnimationStateTrigger.Curses,
        ["A2"] = AvatarAnimationStateTrigger.Love_1,
        ["A3"] = AvatarAnimationStateTrigger.Love_2,
        ["A4"] = AvatarAnimationStateTrigger.Angry,
        ["A5"] = AvatarAnimationStateTrigger.Crying,
        ["A6"] = AvatarAnimationStateTrigger.Sleepy,
    };

    public bool blockChatCommands;
    public Node textBubble = null!;
    public Text chatText = null!;

    /// <summary>Longer texts wrap, so that the bubble stays clear of the deck or of the player's hand.</summary>
    public float widestChatText = 420;

    private Engine.Timer? bubbleTimer;

    /// <param name="id">"A" and a number for a mood, "T" and a number for a preset text; anything else for <paramref name="freeText"/>.</param>
    public void ShowChatter(string id, string freeText)
    {
        if (blockChatCommands)
            return;
        if (id.Contains('A', StringComparison.OrdinalIgnoreCase))
        {
            HandleAnimation(id);
            AutoHideChatBubble(ChatSeconds);
            RummySoundsController.Instance.ChatBubble();
            return;
        }
        var text = id.Contains('T', StringComparison.OrdinalIgnoreCase) ? ChatController.GetText(id) : freeText;
        if (string.IsNullOrEmpty(text))
            AutoHideChatBubble(0);
        else
            Say(text, ChatSeconds);
    }

    public void HandleAnimation(string? id)
    {
        if (id != null && Emotes.TryGetValue(id, out var emote))
            mAvatarView.PlayAnimation(emote);
    }

    public void ChatPass() => Say("Pass", PassSeconds);

    /// <summary>Shows the player's own text while there is no server to echo it.</summary>
    public void FakeChat(string chatter) => Say(chatter, OwnChatSeconds);

    /// <param name="chatter">The number of a mood.</param>
    public void FakeAnimation(string chatter) => HandleAnimation("A" + chatter);

    /// <param name="delay">Seconds of game time. It replaces an earlier delay.</param>
    public void AutoHideChatBubble(float delay)
    {
        bubbleTimer?.Cancel();
        if (delay < 0)
            LoggerController.Error("illegal delay value: " + delay);
        bubbleTimer = Delay(Math.Max(0, delay), () => textBubble.Active = false);
    }

    private void Say(string text, float seconds)
    {
        textBubble.Active = true;
        chatText.Content = text;
        var width = Math.Min(MathF.Ceiling(chatText.PreferredWidth), widestChatText);
        chatText.Node.Size = new(width, chatText.Measure(width).Y);
        RummySoundsController.Instance.ChatBubble();
        AutoHideChatBubble(seconds);
    }
}
