/*
 * Checks the packing of texts with GZip and Base64, with and without a length in front. Packed
 * texts must come back unchanged, and texts that were not packed pass through as they are. Damaged
 * or oversized data makes the byte reader throw, while the string reader returns its input and
 * logs one error.
 */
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

    /// <summary>
    /// A null for logged means that no error may appear. The last line of a report quotes the text,
    /// cut to its first 30 characters in the long case.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData(null)]
    [InlineData("{\"a\":1}")]
    [InlineData("QUJDRA==")]
    [InlineData("H4sI AAA")]
    [InlineData("{??}", "{??}")]
    [InlineData("H4sIAAAAAAAAAzQ0MjYxNTO3sLQwMAAALgAAAA==", "H4sIAAAAAAAAAzQ0MjYxNTO3sLQwMA")]
    public void OtherTextsStayAsTheyAreAndOnlyDamagedOnesAreReported(string? text, string? logged = null)
    {
        Assert.Equal(text, GZipCompressor.DecompressString(text));
        Assert.Equal(logged == null ? [] : [logged], host.TakeErrors().Select(line => line.Text.Split('\n')[^1]));
    }

    [Fact]
    public void DataThatIsCutOffOrEnormousIsNeverHalfAText()
    {
        var whole = Convert.FromBase64String(GZipCompressor.CompressString(string.Join(',', Enumerable.Range(0, 500))));
        // One character more than the limit; blanks pack so small that only the unpacked size can
        // give them away.
        var blanks = Convert.FromBase64String(GZipCompressor.CompressString(new(' ', WebMessage.TextLimit + 1)));
        foreach (var data in new[] { whole[..2], whole[..(whole.Length / 2)], whole[..^1], blanks })
        {
            Assert.Throws<InvalidDataException>(() => GZipCompressor.DecompressBytes(data));
            var text = Convert.ToBase64String(data);
            Assert.Equal(text, GZipCompressor.DecompressString(text));
            Assert.Single(host.TakeErrors());
        }
        // The four bytes in front, read with the low byte first, claim a length of 2,147,483,647.
        Assert.Throws<InvalidDataException>(() => GZipCompressor.DecompressStringWithLen(Convert.ToBase64String([0xFF, 0xFF, 0xFF, 0x7F, .. whole])));
    }
}
