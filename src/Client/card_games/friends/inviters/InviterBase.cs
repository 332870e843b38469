using Engine;
using platform;

namespace common.controllers.social.inviter;

/// <summary>A button that sends an invitation over one channel.</summary>
[Element]
public abstract class InviterBase : Component
{
    [Flags]
    public enum MediaOptions
    {
        None = 0,
        Facebook = 1,
        Whatsapp = 2,
        Messenger = 4,
        Mail = 8,
        Twitter = 16,
        Sms = 32,
        Native = 64,
        GMail = 128,
        Instagram = 256,
    }

    private const MediaOptions Offered =
        MediaOptions.Whatsapp | MediaOptions.Mail | MediaOptions.Twitter | MediaOptions.Sms | MediaOptions.Native | MediaOptions.Instagram;

    private int m_user_id;
    private string m_body = "";
    private string m_ref_code = "";

    /// <summary>The channel. The buttons of some stay hidden.</summary>
    public MediaOptions m_option;
    public Button m_button = null!;

    /// <summary>Raised by every click.</summary>
    public event Action? InviterClick;

    protected abstract string ChannelName { get; }

    protected string Title { get; private set; } = "";

    protected static ISharing Sharing => CommonSocialController.Instance.Sharing;

    /// <param name="body">A format: 0 is the channel's name, 1 the user's id, 2 the code.</param>
    public void Init(int userId, string title, string body, string ref_code)
    {
        m_user_id = userId;
        Title = title;
        m_body = body;
        m_ref_code = ref_code;
        Node.Active = Offered.HasFlag(m_option);
        m_button.Reacts = IsAppInstalled();
    }

    public void OnClick()
    {
        Host.Raise(InviterClick);
        Send(string.Format(m_body, ChannelName, m_user_id, m_ref_code));
    }

    protected virtual bool IsAppInstalled() => true;

    protected abstract void Send(string body);

    /// <summary>Where no program takes such an address, the player gets the text to send it himself.</summary>
    protected bool Open(string address, string body)
    {
        var isOpen = Host.SystemServices.Open(address);
        if (!isOpen)
            Sharing.ShowSheet(Title, body);
        return isOpen;
    }
}
