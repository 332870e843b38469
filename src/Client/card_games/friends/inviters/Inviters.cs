using cardGames;
using cardGames.models;
using common.facebook;
using platform;

namespace common.controllers.social.inviter;

public sealed class FacebookInviter : InviterBase
{
    public const string Name = "facebook";

    protected override string ChannelName => Name;

    protected override bool IsAppInstalled() => FacebookController.Instance.IsLoggedIn();

    protected override void Send(string body) => FacebookController.Instance.SendInviteFriends(ModelManager.Instance.GetUser()!.GetID(), body, _ => { });
}

public sealed class WhatsAppInviter : InviterBase
{
    private const string BUNDLE_ID = "com.whatsapp";
    private const string URL_SCHEME = "whatsapp://";

    protected override string ChannelName => "whatsapp";

    protected override bool IsAppInstalled() => Sharing.IsAppInstalled(BUNDLE_ID);

    protected override void Send(string body) => Host.SystemServices.Open($"{URL_SCHEME}send?text={Uri.EscapeDataString(body)}");
}

public sealed class MailInviter : InviterBase
{
    public const string Name = "mail";

    protected override string ChannelName => Name;

    protected override void Send(string body)
    {
        if (Open(ShareLinks.Mail(Title, body), body))
            LocalNotificationController.Instance.goingOutsideNoNotification = true;
    }
}

public sealed class SmsInviter : InviterBase
{
    protected override string ChannelName => "sms";

    /// <summary>Unlike a mail, a message is soon written: the absence can bring a reminder.</summary>
    protected override void Send(string body) => Open(ShareLinks.Sms(body), body);
}

public sealed class TwitterInviter : InviterBase
{
    public const string Name = "twitter";

    protected override string ChannelName => Name;

    protected override void Send(string body) => Open(ShareLinks.ShortMessage(body), body);
}

public sealed class GMailInviter : InviterBase
{
    public const string Name = "gmail";

    protected override string ChannelName => Name;

    protected override void Send(string body) => Open(ShareLinks.WebMail(Title, body), body);
}

public sealed class NativeInviter : InviterBase
{
    protected override string ChannelName => "native";

    protected override void Send(string body) => NativeShareManager.ShowNativeAndroidShare(body, Title);
}
