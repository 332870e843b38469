using System.Text;
using common;
using Engine;
using ScriptableEvents;

namespace Client.Tests;

public sealed class PanelTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly Node scene;

    public PanelTests() => scene = run.Host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;

    private HeadlessHost Host => run.Host;

    public void Dispose() => run.Dispose();

    private T Add<T>(string name, Action<Node, T> fill, Node? parent = null) where T : Component, new()
    {
        var added = new T();
        _ = new Node(parent ?? scene, name, node =>
        {
            node.Add(added);
            fill(node, added);
        });
        return added;
    }

    [Theory]
    [InlineData("<Tab text='Decks'/>")]
    [InlineData("<PageTab/>")]
    [InlineData("<AvatarTab word='Hair' sign='icon-trophy'/>")]
    [InlineData("<SocialTab text='Friends' icon='icon-friends' do=''/>")]
    [InlineData("<CodeTab text='Friends' do=''/>")]
    public void ATabLightsUpUnderThePointer(string template)
    {
        Host.Templates.Add("test", [KeyValuePair.Create("Shown.xml", () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(template)))]);
        var tab = Host.Templates.Open("Shown", scene);
        var light = tab.Find("Over")!;
        Host.Step(.01);
        Assert.False(light.Active);
        Host.Input.PointerMoved(tab.ToCanvas(tab.Size / 2));
        Host.Step(.01);
        Assert.True(light.Active);
        Host.Input.PointerMoved(default);
        Host.Step(.01);
        Assert.False(light.Active);
    }

    [Fact]
    public void AProtectedButtonTakesOneClickInItsTime()
    {
        var clicks = 0;
        var told = "";
        var guard = Add<ButtonsOverViewRummy>("Button", (node, guard) =>
        {
            node.Size = new(200, 100);
            node.Add<Button>(button => button.Clicked += () => clicks++);
            guard.InteractableAction += isFree => told += isFree ? "free " : "busy ";
            guard.m_enable_scaling = true;
        });
        Host.Step(.01);
        Host.Click(guard.Node);
        Assert.Equal(.98f, guard.Node.Scale.X);
        Host.Run(1);
        Host.Click(guard.Node);
        Host.SetMinimised(true);
        Host.SetMinimised(false);
        Assert.Equal((1, "busy free ", false), (clicks, told, guard.IsInteractableNow()));
        Host.Run(.6);
        Host.Click(guard.Node);
        guard.Node.Active = false;
        guard.Node.Active = true;
        Assert.Equal((2, "busy free free busy ", true), (clicks, told, guard.IsInteractableNow()));
        guard.Clickable = false;
        Host.Click(guard.Node);
        Host.Click(guard.Node);
        Assert.Equal(4, clicks);
    }

    [Fact]
    public void OneTabOfARowIsChosen()
    {
        var row = new Node(scene, "Row");
        var tabs = Enumerable.Range(0, 3).Select(_ => Host.Templates.Find("PopupTab").Open<PopupTabButtonView>(row)).ToArray();
        Host.Step(.01);
        Assert.Equal([101, 100, 100], tabs.Select(tab => tab.m_canvas.Order));
        tabs[2].OnClick();
        Assert.Equal([100, 100, 101], tabs.Select(tab => tab.m_canvas.Order));
        Assert.Equal(["tab", "tab", "tab-chosen"], tabs.Select(tab => tab.m_tab_graphic.Art));
    }

    [Theory]
    [InlineData(0, -300)]
    [InlineData(1, 300)]
    public void APanelSlidesOutOverTheEdgeOfItsPivot(float pivot, float closed)
    {
        var told = "";
        var panel = Add<PanelSlider>("Panel", (node, slider) =>
        {
            (node.Pivot, node.Size) = (new(pivot, .5f), new(300, 100));
            (slider.OnOpen, slider.OnClose) = (() => told += "open ", () => told += "close ");
        });
        Host.Step(.01);
        panel.ForceReset();
        Assert.Equal((closed, false), (panel.Node.X, panel.IsOpen));
        panel.OpenPanel(false);
        panel.OpenPanel(false);
        Assert.True(panel.IsOpen);
        Host.Run(.3);
        Assert.Equal((0, "close open "), (panel.Node.X, told));
    }

    [Fact]
    public void APressElsewhereClosesAPanel()
    {
        var panel = Add<PanelCloserOnDeselect>("Panel", (node, _) =>
        {
            node.Size = new(300, 300);
            node.Add<TouchArea>();
        });
        Add<Button>("Inside", (node, _) => node.Size = new(100, 100), panel.Node);
        var middle = Host.Root.Size / 2;
        Host.Click(middle);
        Host.Step(.01);
        Assert.True(panel.Node.Active);
        Host.Click(middle with { X = 40 });
        Host.Step(.01);
        Assert.False(panel.Node.Active);

        // It closes under the pointer, and is opened again from elsewhere.
        panel.Node.Active = true;
        Host.Click(middle);
        panel.Node.Active = false;
        Host.Click(middle with { X = 40 });
        panel.Node.Active = true;
        Host.Click(middle with { X = 40 });
        Host.Step(.01);
        Assert.False(panel.Node.Active);
    }

    [Fact]
    public void AnExplanationOpensTowardsTheMiddle()
    {
        var info = Host.Templates.Find("InfoButton").Open<InfoBubbleContainer>(scene);
        info.SetData("Why");
        foreach (var (x, y, name) in new[] { (-500, 300, "RightUp"), (500, 300, "LeftUp"), (-500, -300, "RightDown"), (500, -300, "LeftDown") })
        {
            info.Node.Position = new(x, y);
            info.Button_clicked();
            Assert.Equal(name, Assert.Single(info.InfoBubbles, bubble => bubble.Node.Active).Node.Name);
            // The next press only closes it, even one on the explanation or on the button.
            Host.Click(info.InfoBubbles.Single(bubble => bubble.Node.Active).Node.Middle);
            Assert.DoesNotContain(info.InfoBubbles, bubble => bubble.Node.Active);
            Assert.False(info.m_blackingOut.Active);
        }
    }

    [Fact]
    public void DrawingOrdersAreShiftedTogether()
    {
        Canvas[] orders = new[] { 200, 200, 20 }.Select(order => new Canvas { Order = order }).ToArray();
        var top = new Node(scene, "Top", node => node.Add(orders[0]));
        _ = new Node(top, "High", node => node.Add(orders[1]));
        var low = new Node(top, "Low", node => node.Add(orders[2]));
        int[] Orders() => [.. orders.Select(canvas => canvas.Order)];
        TemplateUtils.SetSortingOffset(top, 50, false);
        Assert.Equal([250, 200, 70], Orders());
        low.Active = false;
        TemplateUtils.SetMinimumSortingOrder(top, 10);
        Assert.Equal([60, 10, -120], Orders());
        TemplateUtils.SetMaximumSortingOrder(top, 32760);
        TemplateUtils.RaiseAllSortingLayersByAmount(top, 40, false);
        Assert.Equal([32767, 32750, 32580], Orders());
        Assert.Equal("/Top/Low", TemplateUtils.GetObjectPath(low));
    }

    [Fact]
    public void OneScreenIsShownAtATimeUntilTheSessionEnds()
    {
        var told = "";
        var screens = Add<ScreensManager>("Screens", (_, manager) => manager.OnScreenShown += isShown => told += isShown ? "shown " : "none ");
        var (first, second) = (Add<PlainScreen>("A", (_, _) => { }).Node, Add<PlainScreen>("B", (_, _) => { }).Node);
        Host.Step(.01);
        screens.ShowScreen(first, () => told += "A ");
        screens.ShowScreen(second, () => told += "B ");
        Assert.Equal((false, true), (first.Active, second.Active));
        BackgroundController.Instance.ForceSessionTimeout();
        Assert.Equal(("none shown A none shown B none ", false), (told, screens.IsScreenShown));
    }

    [Fact]
    public void APathIsFoundAtAnyDepth()
    {
        _ = new Node(scene, "Page");
        var title = new Node(new Node(new Node(scene, "Book"), "Page"), "Title");
        Assert.Same(title, scene.FindDeepChild("Page/Title"));
        Assert.Same(scene, scene.FindDeepChild("Page")!.Parent);
        Assert.Null(scene.FindDeepChild("Book/Title"));
    }

    [Fact]
    public void TheWaitingSignKeepsItsPaceHoweverOftenItIsShown()
    {
        var sign = Add<SpinningWaitView>("Sign", (node, _) => new Node(node, "Spinner")).Node;
        sign.Active = false;
        sign.Active = true;
        Host.Run(.4);
        Assert.Equal(90, sign.Children[0].Turn);
    }

    [Fact]
    public void ASpinnerAtAnEdgeTurnsOnTheSpot()
    {
        Host.Templates.Add("test", [KeyValuePair.Create("Shown.xml", () => (Stream)new MemoryStream("<Node><Spinner anchor='bottom'/></Node>"u8.ToArray()))]);
        var picture = Host.Templates.Open("Shown", scene).AllBelow<Picture>().Single().Node;
        var middle = picture.Middle;
        Host.Run(.4);
        Assert.NotEqual(0, picture.Turn);
        Assert.Equal((middle.X, middle.Y), (picture.Middle.X, picture.Middle.Y), (a, b) => Math.Abs(a.X - b.X) + Math.Abs(a.Y - b.Y) < .1);
    }

    [Theory]
    [InlineData(1440, 1080, 1440)]
    [InlineData(2340, 1080, 1277)]
    [InlineData(2000, 1000, 10)]
    public void ABackgroundTakesTheSizeOfKnownShapes(int width, int height, float expected)
    {
        Host.SetSize(width, height);
        Host.Step(.01);
        Assert.Equal(expected, Add<ImageStreacherUtil>("Ground", (node, _) => node.Size = new(10)).Node.Height);
    }

    [Fact]
    public void ATransitionHearsWhereItComesFromAndWhenToEnd()
    {
        const string Curtain = """
            <Node view="transitionAnimationListener">
              <Clip name="Wait" length="0" start="true"/>
              <Clip name="Open" length="1"><enter when="loadDone"/></Clip>
            </Node>
            """;
        Host.Templates.Add("test", [KeyValuePair.Create("Curtain.xml", () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(Curtain)))]);
        var loader = BaseAsyncSceneLoader.Instance;
        loader.CurrentScene = BaseAsyncSceneLoader.ActiveScene.Game;
        var clips = Host.Templates.Open("Curtain", scene).Get<Animator>()!;
        Host.Run(.1);
        loader.AnimateTransitionOut!();
        Host.Run(.1);
        Assert.Equal((true, "Open"), (clips.GetSwitch("fromEndGame"), clips.State));
        clips.Node.DestroyNow();
        Assert.Null(loader.AnimateTransitionOut);
    }

    [Fact]
    public void TheLatestListenerHearsAnEventFirst()
    {
        var told = "";
        var bell = GameEvent.Named("Bell");
        bell.sentInt = 7;
        EventListener Listen(string name) => Add<EventListener>(name, (_, listener) => listener.eventAndResponses =
            [new() { gameEvent = bell, response = () => told += name, responseForSentInt = value => told += value }]);
        Listen("A");
        var second = Listen("B");
        bell.Raise();
        second.Enabled = false;
        bell.Raise();
        Assert.Equal("B7A7A7", told);
    }

    [Fact]
    public void NamesInHebrewRunFromRightToLeft()
    {
        var label = Add<Text>("Name", (_, _) => { });
        foreach (var (name, isHebrew) in new[] { ("Tom א", false), ("א\u05B0", true), ("\u05C5\u05A2", false), ("Anouk", false), ("אב7", true) })
        {
            label.WriteName(name);
            Assert.Equal(isHebrew, label.RightToLeft);
        }
        Assert.Equal("7בא", BidiTextHelper.MakeRTL("אב7"));
        Assert.Equal(27, HebrewCharsExtensions.GetHebChars(HebrewCharTypes.Letter).Count());
        Assert.False('א'.IsHebrew(HebrewCharTypes.Vowel));
    }

    private sealed class PlainScreen : ScreenBase;
}
