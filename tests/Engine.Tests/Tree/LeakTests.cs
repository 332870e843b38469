using System.Runtime.CompilerServices;
using Gallery;

namespace Engine.Tests;

public sealed class LeakTests : IDisposable
{
    private readonly HeadlessHost host = new(192, 108);

    public void Dispose() => host.Dispose();

    [Fact]
    public void ScreensThatAreDestroyedLeaveNothingBehind()
    {
        SampleGame.Start(host);
        // The layers that hold all others stay as long as the game.
        var screens = host.Templates.Names.Where(name => !name.StartsWith("layers/", StringComparison.Ordinal)).ToList();
        var parts = new List<WeakReference>();
        var before = OpenAndDestroy(screens, parts);
        Assert.Equal(before, OpenAndDestroy(screens, parts));
        GC.Collect();
        // Routines, tweens and subscriptions that stayed would hold them.
        Assert.Empty(parts.Select(part => part.Target).OfType<Component>());
    }

    /// <summary>Answers how many components and held pictures are left. A call of its own, so that no local variable holds a screen.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private (int Components, int Pictures) OpenAndDestroy(List<string> screens, List<WeakReference> parts)
    {
        var root = host.Scenes.Open("Screens", SceneContent.From(_ => { })).Root;
        foreach (var name in screens)
        {
            var screen = host.Templates.Open(name, root);
            host.Run(.05);
            host.Picture().Dispose();
            parts.AddRange(screen.AllBelow<Component>().Select(part => new WeakReference(part)));
            screen.Destroy();
            host.Step(.01);
        }
        // Lists of what to update and draw are made anew when they are next used.
        host.Step(.01);
        host.Picture().Dispose();
        return (host.Root.AllBelow<Component>().Count(), host.Pictures.CountHolders());
    }
}
