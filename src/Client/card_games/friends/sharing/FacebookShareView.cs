using cardGames;
using common.facebook;
using Engine;

namespace common.controllers.social;

/// <summary>A box that the player ticks to share a story. It remembers the choice for each story, and is there only while he is signed in.</summary>
[Element]
public sealed class FacebookShareView : Component
{
    private string m_share_id = "";

    public Toggle m_check_sign = null!;

    private static CardGamesStateController State => CardGamesStateController.Instance;

    public void InitFBShare(string share_id)
    {
        m_share_id = share_id;
        var isSignedIn = FacebookController.Instance.IsLoggedIn();
        Node.Active = isSignedIn;
        m_check_sign.On = isSignedIn && State.IsFBShare(share_id);
        if (!isSignedIn)
            BT_FB_Share(false);
    }

    public void BT_FB_Share(bool selected) => State.SetFBShare(m_share_id, selected ? 1 : 0);

    public void Show() => Node.Active = FacebookController.Instance.IsLoggedIn();

    public void Hide() => Node.Active = false;
}
