using Engine;
using Velmora.Bits.SharedAssets;

namespace Client.Tests;

public sealed class AdapterTests : IDisposable
{
    private sealed class BareAdapter : GameAdapter;

    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    private Scene OpenSceneWithAdapter(string name) => run.Host.Scenes.Open(name, SceneContent.From(root => new Node(root, name, node => node.Add<BareAdapter>())));

    [Fact]
    public void TheFirstAdapterOutlivesItsSceneAndLaterOnesGo()
    {
        // The game has brought its own.
        GameAdapter.Instance.Node.DestroyNow();
        OpenSceneWithAdapter("First");
        OpenSceneWithAdapter("Second");
        run.Host.Run(.1);
        Assert.Same(GameAdapter.Instance, run.Host.Root.AllBelow<GameAdapter>().Single());
        Assert.Equal("First", GameAdapter.Instance.Node.Name);
        Assert.True(run.Host.Scenes.IsKept(GameAdapter.Instance.Node));
    }

    [Fact]
    public void NoOperationThatTheGameLacksIsSilentAndThoseForGoodsCallBack()
    {
        var adapter = new Node(run.Host.Root).Add<BareAdapter>();
        var operations = typeof(GameAdapter).GetMethods().Where(method => method.DeclaringType == typeof(GameAdapter) && method.IsVirtual && !method.IsGenericMethod).ToList();
        Assert.NotEmpty(operations);
        foreach (var operation in operations)
        {
            operation.Invoke(adapter, new object?[operation.GetParameters().Length]);
            Assert.Equal(string.Format(GameAdapter.NOT_IMPLEMENTED_ERROR, operation.Name), run.Host.TakeErrors().Single().Text);
        }
        var calls = 0;
        adapter.PopulateGoods(new(), _ => calls++, "");
        adapter.PopulateGoods(new(), adapter.Node, _ => calls++, "");
        adapter.OnGoodsClaimed(new(), adapter.Node, () => calls++);
        Assert.Equal((3, 3), (calls, run.Host.TakeErrors().Count));
    }

    [Fact]
    public void TheFirstContainerIsHandedOutAndAWrapperMustBeAPopup()
    {
        var adapter = new Node(run.Host.Root).Add<BareAdapter>();
        var first = adapter.Node.Add<SharedContentContainer>(container => container.overlayWrapper = run.Host.Templates.Find("VelmoraGoodView"));
        var fetched = new List<SharedContentContainer?>();
        adapter.GetContentContainer<SharedContentContainer>(fetched.Add);
        adapter.contentContainers = [first, adapter.Node.Add<SharedContentContainer>()];
        adapter.GetContentContainer<SharedContentContainer>(fetched.Add);
        Assert.Equal([null, first], fetched);
        Assert.Contains("`overlayWrapper`", Assert.Throws<InvalidCastException>(() => first.OverlayWrapper).Message);
    }
}
