using common;
using Engine;
using LocalServer;

namespace Client.Tests;

public sealed class FunnelTests : IAsyncLifetime
{
    private readonly TemporaryFolder folder = new();
    private Server server = null!;

    public async ValueTask InitializeAsync() => server = await Server.Start(new(folder.Path));

    public async ValueTask DisposeAsync()
    {
        await server.DisposeAsync();
        folder.Dispose();
    }

    [Fact]
    public void TheServerHearsEachStepOnceAndNoLogShowsTheDeviceId()
    {
        using var run = new GameRun(servers: new(server.Address, "127.0.0.1", server.Game.Port));
        var log = new List<string>();
        run.Host.Log.Written += line => log.Add(line.Text);
        var funnel = LoaderTrackerController.instance;
        foreach (var step in new[] { 14, 15, 15, 13 })
            funnel.TrackLoaderEvent(step, true);
        funnel.TrackLoaderEvent(3, false);
        run.Host.Preferences.SetInt("LoaderTracking_seen_lobby", 1);
        funnel.TrackLoaderEvent(29, true);
        run.Host.RunUntil(() => log.Count(line => line.StartsWith("Received loader tracking event")) == 7, "all answers");
        Assert.Equal([(3, true), (7, true), (8, true), (9, true), (14, true), (15, true), (29, false)],
            server.Backend.Get<Funnel>().Steps.Select(step => (step.Number, step.IsNewDevice)));
        Assert.All(server.Backend.Get<Funnel>().Steps, step => Assert.Equal(1_002_003, step.Version));
        var id = StateController.Instance.GetDeviceId();
        Assert.Equal(["", id], server.Backend.Get<Funnel>().Steps.Where(step => step.Number is 7 or 8).Select(step => step.DeviceId));
        Assert.Contains(log, line => line.StartsWith("Event #14LoaderEventTime: 0 deviceID: gene"));
        Assert.DoesNotContain(log, line => line.Contains(id));
    }
}
