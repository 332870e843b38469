using System.Text;
using cardGames.views.popups;
using common;
using common.controllers.social;
using Engine;
using LocalServer;
using rummy;

namespace Client.Tests;

public sealed class SharingTests : IDisposable
{
    private const uint Red = 0xFF0000FF, Green = 0xFF00FF00, Blue = 0xFFFF0000, White = 0xFFFFFFFF;

    private readonly TestWorld world = new() { IsSeen = true };

    private static Host Host => Host.Current;

    private static RecordedSystem Machine => (RecordedSystem)Host.Services.Get<ISystemPort>(() => new RecordedSystem());

    public void Dispose() => world.Dispose();

    [Fact]
    public void EveryChannelGetsTheWholeTextWhateverIsInIt()
    {
        const string Text = "x%26y%0A{0}%2C%201001%2C%20nogjub%0Al%3Fc%3Dnogjub";
        var settings = world.Backend.Get<Settings>();
        settings.Set("InviteTitleV2", "Ann & Ben");
        settings.Set("InviteBodyV2", "x&y\n{0}, {1}, {2}");
        settings.Set("InviteLinkV2", "l?c={2}");
        var game = world.Join();
        game.LogIn();
        var web = world.Server.Address;
        RummyPopupManager.Instance.ShowSocialPopup(AddMode.ShowAndRemove);
        world.Run(1);
        var popup = RummyPopupManager.Instance.GetOpenPopup!;
        foreach (var channel in new[] { "Mail", "Message", "Public" })
            popup.Node.Find(channel)!.GetBelow<Button>()!.Click();
        popup.Node.Find("Other")!.GetBelow<Button>()!.Click();
        CopyFromSheet("native");
        // Here no program sends mails, as on many a machine.
        Machine.HasBrowser = false;
        world.Run(3);
        popup.Node.Find("Mail")!.GetBelow<Button>()!.Click();
        CopyFromSheet("mail");
        Machine.HasBrowser = true;

        var web2 = Host.Templates.Open<PWF_WEB_InvitePopup>(Host.Root);
        RummyPopupManager.Instance.AddPopup(web2.Node, AddMode.ShowAndRemove);
        world.Run(1);
        web2.GMAilClicked();
        Assert.Equal(
            [
                $"mailto:?subject=Ann%20%26%20Ben&body={string.Format(Text, "mail").Replace("%0A", "%0D%0A")}",
                $"sms:?body={string.Format(Text, "sms")}",
                $"{web}/share/intent/tweet?text={string.Format(Text, "twitter")}",
                $"{web}/share/mail/u/0/?view=cm&fs=1&su=Ann%20%26%20Ben&body={string.Format(Text, "gmail")}&tf=1",
            ], Machine.Opened);

        void CopyFromSheet(string channel)
        {
            game.Press("Copy text");
            Assert.Equal($"x&y\n{channel}, 1001, nogjub\nl?c=nogjub", Host.Input.Clipboard.Text);
            game.Press("Close");
        }
    }

    [Fact]
    public void ThePictureHasTheScreenInItsFrameOnItsGround()
    {
        world.Join();
        var art = new PictureSource("test");
        art.Add("made/match/frame/one", Plain("blue", 32, 32));
        art.Add("made/general/background/one", Plain("white", 46, 82));
        Host.Pictures.Add(art);
        var area = new Node(Host.Root, "Area", node =>
        {
            node.Size = new(60, 40);
            node.Add<Shape>().Color = new(1, 0, 0);
        });
        new Node(area, "Lower half", node =>
        {
            node.Size = new(60, 20);
            node.Position = new(0, 10);
            node.Add<Shape>().Color = new(0, 1, 0);
        });
        var config = area.Add<SharingConfig>(config =>
        {
            (config.croppingArea, config.baseImagesFolder, config.eventName) = (area, "made", "match");
            config.useFrame = config.useBackground = true;
        });
        var share = new PolaroidShare(config, swipesUp: false, mayRotate: false);
        var written = new List<bool>();
        share.CreateImageFileMedia(written.Add);
        world.RunUntil(() => written.Count > 0);
        Assert.True(written[0] && File.Exists(PolaroidShare.PathOf(Host, config.shareFileName)));

        // The frame begins 170 pixels below the upper edge, and the screen one pixel below the frame's.
        var picture = share.Result!;
        Assert.Equal((460, 819), (picture.Width, picture.Height));
        uint FromTop(int y) => picture[230, 818 - y];
        Assert.Equal([White, Blue, Red, Red, Green, Green, Blue, Blue, White], new[] { 169, 170, 171, 180, 181, 190, 191, 201, 202 }.Select(FromTop));
    }

    [Fact]
    public void OverlaysAreCutAtTheEdgesAndTurningKeepsThePixels()
    {
        var ground = new PixelPicture(3, 2, [1, 2, 3, 4, 5, 6]);
        // Half of the alpha is not enough.
        var overlay = new PixelPicture(5, 1, [Red, 0x7F0000FF, 0x80FF0000, Green, Blue]);
        Assert.Equal([1u, 2, 3, 4, 0x80FF0000, Green], ground.With(overlay, bottom: 1).Pixels);
        Assert.Equal([5u, 6], ground.Crop(2, 1, 9, 9).Pixels);

        var line = new PixelPicture(3, 1, [Red, Green, Blue]);
        var upright = ImageRotator.SetRotate(line, 90);
        Assert.Equal([Red, Green, Blue], upright.Pixels.Where(pixel => pixel != 0).Order());
        Assert.Single(Enumerable.Range(0, upright.Width), x => Enumerable.Range(0, upright.Height).Any(y => upright[x, y] != 0));
    }

    private static byte[] Plain(string colour, int width, int height) => Encoding.UTF8.GetBytes(
        $"""<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}"><rect width="{width}" height="{height}" fill="{colour}"/></svg>""");
}
