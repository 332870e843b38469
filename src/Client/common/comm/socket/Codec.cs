using System.Text;

namespace common.comm;

/// <summary>Writes messages as the game server reads them. Whoever builds a message keeps the structural characters out of its values.</summary>
public sealed class Encoder(char start, char end, char separator)
{
    public byte[] Encode(MMessage message)
    {
        var text = new StringBuilder(message.Code);
        if (message.Params.Count > 0)
            WriteBlock(text, message.Params);
        return Encoding.UTF8.GetBytes(text.ToString());
    }

    private void WriteBlock(StringBuilder text, ParamList items)
    {
        text.Append(start);
        for (var i = 0; i < items.Count; i++)
        {
            if (i > 0)
                text.Append(separator);
            if (items[i] is CompositeParam block)
                WriteBlock(text, block.Params);
            else
                text.Append(items[i].Value);
        }
        text.Append(end);
    }
}

/// <summary>Reads the game server's messages. What is left open at the end of a text, and text beside a block, is dropped.</summary>
public sealed class Decoder(char start, char end, char separator)
{
    private const int CodeLength = 2;

    // Far more than any message has; each level costs a call.
    private const int DeepestBlock = 100;

    /// <exception cref="FormatException">The text is no message.</exception>
    public MMessage Decode(byte[] data)
    {
        var text = Encoding.UTF8.GetString(data);
        if (text.Length < CodeLength)
            throw new FormatException($"'{text}' is no message: it is shorter than a code.");
        var code = text[..CodeLength];
        if (text.Length == CodeLength)
            return new(code);
        var root = new CompositeParam();
        decodeBlock(root, text, CodeLength, 0);
        return root.Params.FirstOrDefault() is CompositeParam block
            ? new(code) { Params = block.Params }
            : throw new FormatException($"'{text.Max(40)}' is no message: after the code comes a block in braces.");
    }

    /// <returns>The place just after the block.</returns>
    private int decodeBlock(CompositeParam target, string text, int from, int depth)
    {
        if (depth > DeepestBlock)
            throw new FormatException($"A message has more than {DeepestBlock} blocks within one another.");
        var isAfterBlock = false;
        while (from < text.Length)
        {
            var length = text.AsSpan(from).IndexOfAny(start, end, separator);
            if (length < 0)
                return text.Length;
            var at = from + length;
            if (text[at] == start)
            {
                var inner = new CompositeParam();
                target.AddParam(inner);
                from = decodeBlock(inner, text, at + 1, depth + 1);
                isAfterBlock = true;
                continue;
            }
            if (!isAfterBlock)
                target.AddValueParam(text[from..at]);
            isAfterBlock = false;
            from = at + 1;
            if (text[at] == end)
                break;
        }
        return from;
    }
}
