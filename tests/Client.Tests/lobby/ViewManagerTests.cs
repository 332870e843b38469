using common;
using static rummy.controllers.ViewManager;

namespace Client.Tests;

public sealed class ViewManagerTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData(1280, 720, ScreenAspectRatio._16_9, 1920)]
    [InlineData(2160, 1080, ScreenAspectRatio.Wide, 2160)]
    [InlineData(1280, 1024, ScreenAspectRatio._4_3, 1920)]
    [InlineData(1200, 800, ScreenAspectRatio._16_9, 1920)]
    public void TheShapeFollowsTheWindowWhateverItWasBefore(int width, int height, ScreenAspectRatio shape, float canvasWidth)
    {
        run.Host.SetSize(1024, 768);
        run.Host.SetSize(width, height);
        Assert.Equal((shape, width), (Instance.AspectRatio, Instance.Scaler_width));
        Assert.Equal(canvasWidth, Instance.Actual_width, tolerance: .1);
    }

    [Fact]
    public void TheCrashReporterGetsTheErrorsOfTheProgramWithoutSecrets()
    {
        LoggerController.Secrets.Add("a-long-secret-token");
        LoggerController.Warning("only a warning");
        LoggerController.Error("400 Bad Request");
        LoggerController.Error("Broken with a-long-secret-token");
        run.Host.Log.Error("Also broken: a-long-secret-token");
        Assert.Equal(2, run.CrashReports.Errors.Count);
        Assert.All(run.CrashReports.Errors, error => Assert.DoesNotContain("secret-token", error));
        run.Host.TakeErrors();
    }
}
