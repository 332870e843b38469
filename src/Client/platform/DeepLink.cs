namespace platform;

public enum DeepLinkStatus { Found, NotFound, Error }

/// <summary>What the install-attribution service says of the link through which a player came.</summary>
public sealed class DeepLinkEventArgs(DeepLinkStatus status, string? value, bool hasData = true) : EventArgs
{
    public DeepLinkStatus Status => status;
    public bool HasData => hasData;
    public string? DeepLinkValue => value;
}
