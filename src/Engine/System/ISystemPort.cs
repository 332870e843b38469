namespace Engine;

/// <summary>What the machine does for a program beside its window. Main thread only.</summary>
public interface ISystemPort
{
    bool HasNetwork { get; }

    /// <summary>Opens an address with the program that the player uses for it; false if that fails.</summary>
    bool Open(string address);

    void KeepAwake(bool on);
}
