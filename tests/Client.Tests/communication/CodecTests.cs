/*
 * Checks the text format of messages, a two-character code followed by nested blocks in braces,
 * and the length that precedes a message as a frame. Texts go through the decoder as UTF-8 bytes;
 * sound ones are encoded again and must come back unchanged. Damaged ones either keep the
 * parameters that were complete or throw a FormatException.
 */
using System.Text;
using common.comm;
using Decoder = common.comm.Decoder;
using Encoder = common.comm.Encoder;

namespace Client.Tests;

public sealed class CodecTests
{
    private static readonly Decoder decoder = new(CodecDelimiter.BLOCK_START, CodecDelimiter.BLOCK_END, CodecDelimiter.PARAM);
    private static readonly Encoder encoder = new(CodecDelimiter.BLOCK_START, CodecDelimiter.BLOCK_END, CodecDelimiter.PARAM);

    private static MMessage Read(string text) => decoder.Decode(Encoding.UTF8.GetBytes(text));

    // Texts stand in quotes here, so that empty ones can be seen.
    private static string Show(Param param) => param is CompositeParam block ? $"[{string.Join(' ', block.Params.Select(Show))}]" : $"'{param.Value}'";

    /// <summary>
    /// A block has one parameter more than it has commas, so {} holds one empty parameter and {,}
    /// two. Only a message without braces has none.
    /// </summary>
    [Theory]
    [InlineData("XX", "")]
    [InlineData("XX{}", "''")]
    [InlineData("XX{,}", "'' ''")]
    [InlineData("XX{a,,ü€}", "'a' '' 'ü€'")]
    [InlineData("XX{ a }", "' a '")]
    [InlineData("C4{a,{b,c},{},d}", "'a' ['b' 'c'] [''] 'd'")]
    [InlineData("XX{{{a},b},{{}}}", "[['a'] 'b'] [['']]")]
    public void MessagesAreReadAndWrittenAlike(string text, string parameters)
    {
        var message = Read(text);
        Assert.Equal((text[..2], parameters), (message.Code, string.Join(' ', message.Params.Select(Show))));
        Assert.Equal(text, Encoding.UTF8.GetString(encoder.Encode(message)));
    }

    /// <summary>
    /// A parameter counts once a comma or brace ends it, so b is lost from {a,b while a stays. Text
    /// directly before or after an inner block is dropped, as is what follows the outer block. Null
    /// stands for a refusal: the code is too short or no brace follows it.
    /// </summary>
    [Theory]
    [InlineData("XX{a,b", "'a'")]
    [InlineData("XX{a}{b}", "'a'")]
    [InlineData("XX{a}b,c}", "'a'")]
    [InlineData("XX{ab{c}}", "['c']")]
    [InlineData("XX{{a}x,b}", "['a'] 'b'")]
    [InlineData("X", null)]
    [InlineData("XXabc", null)]
    [InlineData("XXa,b}", null)]
    public void DamagedMessagesKeepWhatIsWhole(string text, string? parameters)
    {
        if (parameters == null)
            Assert.Throws<FormatException>(() => Read(text));
        else
            Assert.Equal(parameters, string.Join(' ', Read(text).Params.Select(Show)));
    }

    /// <summary>
    /// A stack overflow can't be caught in .NET and would end the process, so such depth has to be
    /// refused with an ordinary exception.
    /// </summary>
    [Fact]
    public void ManyOpenBracesAreRefusedAndDontEndTheProgram() => Assert.Throws<FormatException>(() => Read("XX" + new string('{', 60_000)));

    [Fact]
    public void AFrameBeginsWithItsLength()
    {
        var frame = ByteUtils.AddLength(new byte[258]);
        // The high byte comes first: 1 * 256 + 2 = 258, which leaves out the two length bytes
        // themselves.
        Assert.Equal([1, 2], frame[..2]);
        Assert.Equal((258, 258), (ByteUtils.GetLength(frame), ByteUtils.ReadLength(new MemoryStream(frame))));
        Assert.Equal((0, 65535), (ByteUtils.GetLength(frame[..2]), ByteUtils.ReadLength(new MemoryStream(frame[..2]))));
    }

    [Fact]
    public void ParametersAreReadAsWhatIsMeant()
    {
        var message = Read("C4{7,{1,,3},{{1,2},{},{3}},1.5,9000000000,0}");
        // Further indexes lead into inner blocks: (1, 2) is the third parameter of the second one.
        // 9000000000 is beyond the range of an int.
        Assert.Equal((7, 3, 1.5f, 9_000_000_000, false), (message.GetInt(0), message.GetInt(1, 2), message.GetFloat(3), message.GetLong(4), message.GetBool(5)));
        // The number readers skip empty entries and rows, while the string readers keep them, so
        // positions may differ between the two.
        Assert.Equal([1, 3], message.GetComp(1).ToIntList());
        Assert.Equal(["1", "", "3"], message.GetComp(1).ToStringList());
        Assert.Equal([[1, 2], [3]], message.GetComp(2).ToIntMatrix());
        Assert.Equal([["1", "2"], [""], ["3"]], message.GetComp(2).ToStringMatrix());
        Assert.Equal([2, 1, 1], message.GetComp(2).Select(row => row.Params.Count));
        Assert.Equal((true, true, false), (message.IsEmpty(9), message.IsEmptyComp(2, 1), message.ContainsComp(9)));
        Assert.Equal((true, true, false), (message.IsComp(2), message.IsComp(2, 1), message.IsComp(2, 9)));
        Assert.Throws<ArgumentOutOfRangeException>(() => message.IsComp(9));
        Assert.Throws<InvalidCastException>(() => message.GetString(1));
        Assert.Throws<InvalidCastException>(() => message.GetComp(0));
        Assert.Throws<FormatException>(() => message.GetInt(3));
    }
}
