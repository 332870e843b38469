namespace platform;

/// <summary>The other programs of the device, through which a player can share something.</summary>
public interface ISharing
{
    /// <param name="packageId">The name by which app stores know the program.</param>
    bool IsAppInstalled(string packageId);

    /// <summary>Lets the player choose what to do with a text.</summary>
    void ShowSheet(string title, string text);
}
