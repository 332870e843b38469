using common;
using LocalServer;

namespace Client.Tests;

public sealed class FunnelTests
{
    [Fact]
    public void TheServerHearsEachStepOnceAndNoLogShowsTheDeviceId()
    {
        using var world = new TestWorld();
        // A device without an id makes one up between two of the steps.
        var host = world.Join(device: "", configure: platform => platform with { AppVersion = "1.2.3" }).Host;
        var log = new List<string>();
        host.Log.Written += line => log.Add(line.Text);
        var funnel = LoaderTrackerController.instance;
        foreach (var step in new[] { 14, 15, 15, 13 })
            funnel.TrackLoaderEvent(step, true);
        funnel.TrackLoaderEvent(3, false);
        host.Preferences.SetInt("LoaderTracking_seen_lobby", 1);
        funnel.TrackLoaderEvent(29, true);
        world.Run(1);
        Assert.Equal([(3, true), (7, true), (8, true), (9, true), (14, true), (15, true), (29, false)],
            world.Backend.Get<Funnel>().Steps.Select(step => (step.Number, step.IsNewDevice)));
        Assert.All(world.Backend.Get<Funnel>().Steps, step => Assert.Equal(1_002_003, step.Version));
        var id = StateController.Instance.GetDeviceId();
        Assert.Equal(["", id], world.Backend.Get<Funnel>().Steps.Where(step => step.Number is 7 or 8).Select(step => step.DeviceId));
        Assert.Contains(log, line => line.StartsWith("Event #14LoaderEventTime: 0.1 deviceID: gene"));
        Assert.DoesNotContain(log, line => line.Contains(id));
    }
}
