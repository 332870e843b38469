using Velmora.Bits;

namespace common;

/// <summary>Opens the support pages in the system's browser.</summary>
public sealed class WebExternalController : SingletonBehaviour<WebExternalController>
{
    public static WebExternalController Instance => instance;

    public void OpenSupportPage(int subject, string message) => NotBuilt.Yet();

    public void OpenEmptySupportPage() => NotBuilt.Yet();
}
