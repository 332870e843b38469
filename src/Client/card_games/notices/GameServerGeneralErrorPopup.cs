using common;
using Engine;

namespace cardGames.views;

/// <summary>Reports an error of the game server that has no popup of its own. The back key does not close it.</summary>
public sealed class GameServerGeneralErrorPopup : PopupBase
{
    public Text m_message = null!;

    public override int Depth => Depths.Notice;

    /// <summary>An empty code adds nothing; null adds the line without a code.</summary>
    public void AppendErrorCode(string? errorCode)
    {
        if (errorCode != "")
            m_message.Content += $"\n(Error code: {errorCode})";
    }

    public void OkButtonClicked() => Leave();

    public void SupportButtonClicked()
    {
        WebExternalController.Instance.OpenSupportPage();
        Leave();
    }
}
