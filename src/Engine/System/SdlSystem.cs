using System.Net.NetworkInformation;
using static SDL.SDL3;

namespace Engine;

/// <summary>The machine that the window stands on.</summary>
public sealed class SdlSystem(Log log) : ISystemPort, IDisposable
{
    private NetworkWatch? network;

    public bool HasNetwork => (network ??= new()).IsUp;

    public bool Open(string address) => Sdl.Try(SDL_OpenURL(address), $"Opening {address}", log);

    public void KeepAwake(bool on) =>
        Sdl.Try(on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(), "Switching the screen saver", log);

    public void Dispose() => network?.Dispose();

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
