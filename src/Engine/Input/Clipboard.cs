namespace Engine;

/// <summary>Text that is copied and pasted, also between programs.</summary>
public interface IClipboard
{
    /// <summary>Empty when there is no text.</summary>
    string Text { get; set; }
}

/// <summary>For hosts that share none with other programs.</summary>
internal sealed class OwnClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
