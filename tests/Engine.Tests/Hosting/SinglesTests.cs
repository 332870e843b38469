namespace Engine.Tests;

public sealed class SinglesTests : IDisposable
{
    private readonly HeadlessHost host = new();

    private class Service : Component
    {
        protected internal override void OnCreated() => Singles.First(this);
    }

    private sealed class SpecialService : Service;

    private sealed class View : Component
    {
        protected internal override void OnCreated() => Singles.Newest(this);
    }

    public void Dispose() => host.Dispose();

    private T Add<T>() where T : Component, new() => new Node(host.Root, typeof(T).Name).Add<T>();

    [Fact]
    public void TheFirstStaysUntilItIsDestroyedAndIsFoundByItsBaseClass()
    {
        var first = Add<SpecialService>();
        Add<Service>();
        Assert.Same(first, Singles.Get<Service>());
        Assert.Same(first, Singles.Get<SpecialService>());

        first.Node.DestroyNow();
        Assert.Null(Singles.Find<Service>());
        Assert.Contains(nameof(Service), Assert.Throws<InvalidOperationException>(Singles.Get<Service>).Message);
        Assert.Same(Add<Service>(), Singles.Get<Service>());
    }

    [Fact]
    public void TheNewestWinsAndUncoversTheOlderOneWhenItGoes()
    {
        var oldest = Add<View>();
        var middle = Add<View>();
        var newest = Add<View>();
        middle.Node.DestroyNow();
        Assert.Same(newest, Singles.Find<View>());
        newest.Node.DestroyNow();
        Assert.Same(oldest, Singles.Find<View>());
    }

    [Fact]
    public void EachHostHasItsOwn()
    {
        var mine = Add<Service>();
        using var other = new HeadlessHost();
        var theirs = new Node(other.Root, "Service").Add<Service>();
        using (other.Enter())
            Assert.Same(theirs, Singles.Get<Service>());
        using (host.Enter())
            Assert.Same(mine, Singles.Get<Service>());
    }
}
