using Engine;

namespace platform;

/// <summary>Sharing on a desktop, which knows no messengers by their package and has no share sheet of its own.</summary>
public sealed class LocalSharing : Component, ISharing
{
    public bool IsAppInstalled(string packageId) => false;

    public void ShowSheet(string title, string text) => Host.Templates.Open<ShareSheet>(Node).Show(title, text);
}
