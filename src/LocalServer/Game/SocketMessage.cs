namespace LocalServer;

/// <summary>A message on the game port: a code, and a block unless it has no values. <c>ToString</c> returns the text on the wire.</summary>
public sealed class SocketMessage(string code, params object?[] values) : Block(values)
{
    public string Code { get; } = code;

    /// <summary>Returns null if the text is no message.</summary>
    public static SocketMessage? Parse(string text)
    {
        var at = text.IndexOf('{');
        var code = at < 0 ? text : text[..at];
        if (code == "" || !code.All(char.IsAsciiLetterOrDigit))
            return null;
        if (at < 0)
            return new(code);
        return Read(text, ref at) is { } values && at == text.Length ? new(code, values) : null;
    }

    public override string ToString() => Count == 0 ? Code : Code + base.ToString();
}
