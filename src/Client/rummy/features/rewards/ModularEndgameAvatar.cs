using cardGames.views;
using common;
using Engine;
using rummy.models;
using SkiaSharp;

namespace rummy.views;

/// <summary>One player on the end screen, with the bubble in which he answers a rematch.</summary>
[Element]
public sealed class ModularEndgameAvatar : Component
{
    private const double ThinkingStepSeconds = .35;
    private const int ThinkingSteps = 4;

    private Engine.Timer? thinking;

    public MAvatarView ClientAvatar = null!;
    public Text PlayerName = null!;
    public Text PlayerPoints = null!;
    public Node PlayerChatBubble = null!;
    public Text PlayerChatText = null!;
    public Node Crown = null!;
    public Node jokerAvatar = null!;
    public SKColorF loserInk;

    public bool IsSpeaking => PlayerChatBubble.Active;

    public void Show(RummyPlayer player, bool hasWon)
    {
        ClientAvatar.SetAvatarModel(player.GetNewAvatarModel());
        PlayerName.WriteName(player.GetName());
        PlayerPoints.Content = player.Score + " Pt.";
        Crown.Active = hasWon;
        if (!hasWon)
            PlayerPoints.Color = loserInk;
    }

    /// <summary>The opponent of a player's first games has the joker's face and name.</summary>
    public void ShowAsJoker()
    {
        ClientAvatar.Node.Active = false;
        jokerAvatar.Active = true;
        PlayerName.WriteName("Joker");
    }

    public void Say(string text)
    {
        StopThinking();
        ShowBubble(text);
    }

    public void FallSilent()
    {
        StopThinking();
        PlayerChatBubble.Active = false;
    }

    /// <summary>Shows after a moment that he is making up his mind, unless he has spoken by then.</summary>
    public void Think()
    {
        if (IsSpeaking)
            return;
        var step = 0;
        StopThinking();
        thinking = Repeat(ThinkingStepSeconds, ThinkingStepSeconds, () =>
        {
            if (step == 0)
                RummySoundsController.Instance.ChatOpenClose(true);
            ShowBubble("hmmmm" + new string('.', step++ % ThinkingSteps));
        });
    }

    public void StopThinking() => thinking?.Cancel();

    private void ShowBubble(string text)
    {
        PlayerChatBubble.Active = true;
        PlayerChatText.Content = text;
    }
}
