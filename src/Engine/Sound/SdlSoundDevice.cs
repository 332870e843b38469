using static SDL.SDL3;
using SDL;

namespace Engine;

/// <summary>
/// The machine's loudspeakers. They are opened on a worker, for that can take a while. A machine without any stays
/// silent and says so once.
/// </summary>
public sealed unsafe class SdlSoundDevice : ISoundDevice
{
    private static readonly TimeSpan LongestClosing = TimeSpan.FromSeconds(1);

    private readonly Log log;
    private readonly Task<SDL_AudioDeviceID> opening;

    public SdlSoundDevice(Log log)
    {
        this.log = log;
        opening = Task.Run(() => AlsaMessages.Without(Open));
    }

    public bool IsOpen => opening.IsCompletedSuccessfully && opening.Result != 0;

    public ISoundStream Open(int rate, int channels) => new SdlSoundStream(rate, channels, log);

    public void Start(IReadOnlyList<ISoundStream> streams)
    {
        var all = stackalloc SDL_AudioStream*[streams.Count];
        for (var i = 0; i < streams.Count; i++)
            all[i] = ((SdlSoundStream)streams[i]).Handle;
        Sdl.Try(SDL_BindAudioStreams(opening.Result, all, streams.Count), "Starting a sound", log);
    }

    /// <summary>A sound server that stands still never lets go, and must not keep the player waiting. What isn't closed in time ends with the program.</summary>
    public void Dispose() => opening.ContinueWith(Close, TaskScheduler.Default).Wait(LongestClosing);

    private static void Close(Task<SDL_AudioDeviceID> opened)
    {
        if (opened.Result != 0)
            SDL_CloseAudioDevice(opened.Result);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    private SDL_AudioDeviceID Open()
    {
        var device = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) ? SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null) : 0;
        if (device == 0)
            log.Info($"There is no sound device, so the program stays silent: {SDL_GetError()}.");
        return device;
    }
}
