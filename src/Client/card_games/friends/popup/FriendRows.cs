using cardGames.controllers;
using common;
using common.facebook;
using common.facebook.models;
using Engine;

namespace cardGames.views;

/// <summary>A line of the list with two friends.</summary>
[Element]
public sealed class FBFriendItemGroupView : Component
{
    public FBFriendItemView[] m_friend_items = [];

    /// <param name="friends">The rest of the line stays empty.</param>
    public void SetData(IReadOnlyList<FacebookData> friends)
    {
        foreach (var (index, row) in m_friend_items.Index())
        {
            row.Node.Active = index < friends.Count;
            if (index < friends.Count)
                row.SetDataView(friends[index]);
        }
    }

    public void ChangeSelectionInidcationToChilds() => m_friend_items.Where(row => row.Node.Active).Each(row => row.ChangeSelectionIndication());
}

/// <summary>A friend who can be ticked.</summary>
[Element]
public sealed class FBFriendItemView : Component
{
    private const int PictureSize = 300;

    private FacebookData m_fb_data = null!;

    public Text m_name = null!;
    public Picture m_image = null!;
    public Picture m_selection_image = null!;

    [Names(ContentKind.Picture)]
    public string m_social_selected = "friend-ticked";

    [Names(ContentKind.Picture)]
    public string m_social_un_selected = "friend-unticked";

    public void SetDataView(FacebookData friend)
    {
        m_fb_data = friend;
        m_name.WriteName(friend.FullName);
        if (string.IsNullOrEmpty(friend.image_url))
            FacebookController.Instance.GetUserPicture(friend.user_id!, PictureSize, PictureSize, useCache: false, ShowPicture);
        else
            FacebookController.Instance.GetInviteFriendPicture(friend.user_id!, friend.image_url, ShowPicture);
        ShowSelection();
    }

    public void BT_Clicked()
    {
        m_fb_data.selected ^= true;
        SocialController.Instance.CheckSelectAllIndication();
        ChangeSelectionIndication();
    }

    public void ChangeSelectionIndication()
    {
        ShowSelection();
        SocialController.Instance.UpdateSendGiftButton();
    }

    private void ShowSelection() => m_selection_image.Art = m_fb_data.selected ? m_social_selected : m_social_un_selected;

    /// <summary>The row may have gone by the time its picture comes.</summary>
    private void ShowPicture(SocialPicture picture)
    {
        if (this.IsAlive())
            picture.ShowIn(m_image);
    }
}
