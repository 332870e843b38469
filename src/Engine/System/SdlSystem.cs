using System.Net.NetworkInformation;
using static SDL.SDL3;

namespace Engine;

/// <summary>The machine that the window stands on.</summary>
public sealed class SdlSystem(Log log) : ISystemPort, IDisposable
{
    private NetworkWatch? network;

    public string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => Check(SDL_SetClipboardText(value), "The clipboard can't be written");
    }

    public bool HasNetwork => (network ??= new()).IsUp;

    public bool Open(string address) => Check(SDL_OpenURL(address), $"{address} can't be opened");

    public void KeepAwake(bool on) =>
        Check(on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(), "The screen saver can't be switched");

    public void Dispose() => network?.Dispose();

    private bool Check(bool done, string failure)
    {
        if (!done)
            log.Warning($"{failure}: {SDL_GetError()}");
        return done;
    }

    /// <summary>Asking the system takes most of a millisecond, too long for a game that looks in every step.</summary>
    private sealed class NetworkWatch : IDisposable
    {
        private volatile bool isUp;

        public NetworkWatch()
        {
            NetworkChange.NetworkAvailabilityChanged += Changed;
            isUp = NetworkInterface.GetIsNetworkAvailable();
        }

        public bool IsUp => isUp;

        public void Dispose() => NetworkChange.NetworkAvailabilityChanged -= Changed;

        private void Changed(object? sender, NetworkAvailabilityEventArgs e) => isUp = e.IsAvailable;
    }
}
