using Engine;
using rummy.controllers;

namespace rummy.views;

public sealed class OpenChatButton : ChatSlider
{
    public Button button = null!;

    public void OnClick()
    {
        var chat = Node.GetAbove<ChatController>();
        if (GameController.PlaysTiles)
            chat?.ChatButtonClicked();
        else
            chat?.OpenChatMenu();
    }
}
