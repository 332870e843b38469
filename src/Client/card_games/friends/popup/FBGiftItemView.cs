using cardGames.controllers;
using common;
using common.facebook;
using common.facebook.models;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>A gift of a friend, with the button that collects it.</summary>
[Element]
public sealed class FBGiftItemView : Component
{
    private const int PictureSize = 300;

    private FBRequestData m_gift_data = null!;

    public Text m_name = null!;
    public Text m_message = null!;
    public Text m_create_time = null!;
    public Text m_prize_text = null!;
    public Picture m_image = null!;
    public Button m_button = null!;
    public Node m_waiting_holder = null!;

    public void SetData(FBRequestData gift, long prize)
    {
        m_gift_data = gift;
        m_name.WriteName(gift.Sender_name);
        m_message.Content = gift.Message;
        m_create_time.Content = $"{gift.Create_time.ToLocalTime():MMM d, HH:mm}";
        m_prize_text.Content = FormatUtils.FormatPrice(prize);
        if (gift.Sender_id != "")
            FacebookController.Instance.GetUserPicture(gift.Sender_id, PictureSize, PictureSize, useCache: true, ShowPicture);
    }

    /// <summary>The answer renews the list, and with it this row.</summary>
    public void BT_Clicked()
    {
        m_waiting_holder.Active = true;
        m_button.Label!.Node.Active = false;
        SocialController.Instance.Social_popup?.Collect(m_gift_data, done: () => { });
    }

    private void ShowPicture(SocialPicture picture)
    {
        if (this.IsAlive())
            picture.ShowIn(m_image);
    }
}
