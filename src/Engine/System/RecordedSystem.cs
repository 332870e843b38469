namespace Engine;

/// <summary>Stands in for the machine where none must be touched, and remembers what was asked of it.</summary>
public sealed class RecordedSystem : ISystemPort
{
    public List<string> Opened { get; } = [];

    public bool IsKeptAwake { get; private set; }

    public bool HasNetwork { get; set; } = true;

    public bool HasBrowser { get; set; } = true;

    public bool Open(string address)
    {
        if (HasBrowser)
            Opened.Add(address);
        return HasBrowser;
    }

    public void KeepAwake(bool on) => IsKeptAwake = on;
}
