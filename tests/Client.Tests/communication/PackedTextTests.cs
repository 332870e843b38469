using common;
using Engine;

namespace Client.Tests;

public sealed class PackedTextTests : IDisposable
{
    private readonly HeadlessHost host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("")]
    [InlineData("{\"a\":\"ü€😀\"}")]
    public void TextsComeBack(string text)
    {
        Assert.Equal(text, GZipCompressor.DecompressString(GZipCompressor.CompressString(text)));
        Assert.Equal(text, GZipCompressor.DecompressStringWithLen(GZipCompressor.CompressStringWithLen(text)));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"a\":1}")]
    [InlineData("QUJDRA==")]
    [InlineData("H4sI AAA")]
    [InlineData("{??}", "{??}")]
    [InlineData("H4sIAAAAAAAAAzQ0MjYxNTO3sLQwMAAALgAAAA==", "H4sIAAAAAAAAAzQ0MjYxNTO3sLQwMA")]
    public void OtherTextsStayAsTheyAreAndOnlyDamagedOnesAreReported(string text, string? logged = null)
    {
        Assert.Equal(text, GZipCompressor.DecompressString(text));
        Assert.Equal(logged == null ? [] : [logged], host.TakeErrors().Select(line => line.Text.Split('\n')[^1]));
    }
}
