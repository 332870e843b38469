using common;
using common.utils;
using Engine;
using Velmora.Bits;

namespace Client.Tests;

public sealed class LifecycleTests : IDisposable
{
    private readonly GameRun run = new();

    private HeadlessHost Host => run.Host;

    public void Dispose() => run.Dispose();

    private abstract class Panel : Component;

    private sealed class SidePanel : Panel;

    [Theory]
    [InlineData("Lobby", 299, false)]
    [InlineData("Lobby", 300, true)]
    [InlineData("Loader", 180, true)]
    [InlineData("Game", 179, false)]
    [InlineData("Game", 180, true)]
    public void TheSessionEndsAfterALongTimeAway(string scene, int seconds, bool ends)
    {
        BaseAsyncSceneLoader.Instance.CurrentScene = Enum.Parse<BaseAsyncSceneLoader.ActiveScene>(scene);
        var told = new List<string>();
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += () => told.Add("away");
        background.OnBackFromBackground += (timedOut, time) => told.Add($"back {timedOut} {time.TotalSeconds}");
        background.OnSessionTimeout += () => told.Add("ended");
        Host.SetMinimised(true);
        Host.Now = Host.Time.Now.AddSeconds(seconds);
        Host.SetMinimised(false);
        Assert.Equal(ends ? ["away", $"back True {seconds}", "ended"] : ["away", $"back False {seconds}"], told);
    }

    [Fact]
    public void TheBackKeyCallsAllHandlersOfThatMomentInOrder()
    {
        var back = AndroidBackButtonListener.Instance;
        var told = new List<string>();
        back.BackButtonClicked += () =>
        {
            told.Add("popup");
            back.BackButtonClicked = null;
        };
        back.BackButtonClicked += () => told.Add("lobby");
        Host.Input.KeyPressed += key => told.Add(key.Key.ToString());
        Host.Step(.01);
        Host.Input.KeyDown(KeyCode.Escape);
        Host.Step(.01);
        Assert.Equal(["popup", "lobby"], told);
        Host.Input.KeyDown(KeyCode.Escape);
        Host.Step(.01);
        Assert.Equal(["popup", "lobby", "Escape"], told);
    }

    [Fact]
    public void OtherThreadsHandWorkToTheNextFrame()
    {
        var dispatcher = MainThreadDispatcher.Instance;
        Host.Step(.01);
        var told = new List<int>();
        var thread = new Thread(() =>
        {
            for (var i = 0; i < 10; i++)
            {
                var number = i;
                dispatcher.Enqueue(() =>
                {
                    told.Add(number);
                    if (number == 9)
                        dispatcher.Enqueue(() => told.Add(10));
                    if (number == 3)
                        throw new InvalidOperationException("one fails alone");
                });
            }
        });
        thread.Start();
        thread.Join();
        Assert.Empty(told);
        Host.Step(.01);
        Assert.Equal(Enumerable.Range(0, 11), told);
        Assert.Contains("one fails alone", Assert.Single(Host.TakeErrors()).Text);
    }

    [Fact]
    public void AnActionCanWaitForAThreadThatHandsInAnother()
    {
        var dispatcher = MainThreadDispatcher.Instance;
        var told = new List<string>();
        dispatcher.Enqueue(() =>
        {
            var thread = new Thread(() => dispatcher.Enqueue(() => told.Add("its last line")));
            thread.Start();
            told.Add(thread.Join(TimeSpan.FromSeconds(10)) ? "ended" : "stuck");
        });
        Host.Step(.01);
        Assert.Equal(["ended", "its last line"], told);
    }

    [Fact]
    public void DelayedActionsWaitOnTheClockAskedFor()
    {
        Host.Time.Scale = 0;
        var told = new List<string>();
        InvokingUtils.InvokeInSeconds(0, () => told.Add("at once"));
        InvokingUtils.InvokeInSeconds(1, () => told.Add("real"));
        InvokingUtils.InvokeInSeconds(1, () => told.Add("game"), realTime: false);
        InvokingUtils.InvokeNextFrame(() => told.Add("next"));
        Assert.Equal(["at once"], told);
        Host.Run(1);
        Assert.Equal(["at once", "next", "real"], told);
        InvokingUtils.InvokeActionWithDelay(true, -1, null, LocalDataController.instance);
        Assert.Contains("negative frame delay", Assert.Single(Host.TakeErrors()).Text);
    }

    private sealed class Counter : SingletonBehaviour<Counter>;

    [Fact]
    public void ASingleInstanceIsMadeOnceRefusesOthersAndEndsWithTheRun()
    {
        var scene = Host.Scenes.Open("Test", SceneContent.From(_ => { }));
        var counter = Counter.instance;
        Assert.True(Host.Scenes.IsKept(counter.Node));
        Assert.Equal("(singleton) " + typeof(Counter).FullName, counter.Node.Name);
        var second = new Node(scene.Root).Add<Counter>();
        Assert.False(second.IsAlive());
        Assert.Same(counter, Counter.instance);
        counter.Node.DestroyNow();
        Assert.Throws<InvalidOperationException>(() => Counter.instance);
        run.Dispose();
        using var other = new GameRun();
        Assert.NotNull(Counter.instance);
    }

    [Fact]
    public void TheRegistryFindsOneComponentOfEachExactType()
    {
        var scene = Host.Scenes.Open("Test", SceneContent.From(root => new Node(root, "Lobby Canvas").Add<SidePanel>()));
        SceneUtils.Instance.RefreshComponents();
        Assert.Same(scene.Root.Find("Lobby Canvas"), SceneUtils.Instance.GetRootObject("Lobby Canvas"));
        Assert.NotNull(SceneUtils.Instance.GetStoredComponent<SidePanel>());
        Assert.Null(SceneUtils.Instance.GetStoredComponent<Panel>());
        Assert.Contains("No component of type Panel found", Assert.Single(Host.TakeErrors()).Text);
    }
}
