namespace Engine.Tests;

public sealed class WindowSizeTests
{
    /// <summary>The wanted size is that of a screen which enlarges nothing.</summary>
    [Theory]
    [InlineData(1, 1920, 1080, 1280)]
    [InlineData(2, 3840, 2160, 2560)]
    [InlineData(1.25f, 1920, 1080, 1600)]
    // Here it would lie under the system's bars.
    [InlineData(1, 1366, 768, 1160)]
    [InlineData(1.5f, 1920, 1080, 1632)]
    // As high as wide.
    [InlineData(1, 1024, 1024, 1024)]
    public void AWindowOpensAsLargeAsEverythingElseOnItsScreenAndFitsThere(float enlargement, int screenWidth, int screenHeight, int width)
    {
        Assert.Equal((width, width * 9 / 16), WindowHost.SizeFor(1280, 720, enlargement, screenWidth, screenHeight));
    }
}
