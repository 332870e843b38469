using static SDL.SDL3;
using SDL;

namespace Engine;

internal sealed unsafe class SdlSoundStream : ISoundStream
{
    private readonly Log log;
    private readonly int frameSize;

    public SdlSoundStream(int rate, int channels, Log log)
    {
        this.log = log;
        frameSize = channels * sizeof(short);
        var format = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = channels, freq = rate };
        // A stream without a target takes no samples; the device sets its own format later.
        Handle = SDL_CreateAudioStream(&format, &format);
        Sdl.Try(Handle != null, $"Playing a sound of {rate} Hz with {channels} channels", log);
    }

    public SDL_AudioStream* Handle { get; }

    public float Volume { set => SDL_SetAudioStreamGain(Handle, value); }

    public float Speed { set => SDL_SetAudioStreamFrequencyRatio(Handle, value); }

    public int Waiting => SDL_GetAudioStreamQueued(Handle) / frameSize;

    public void Put(ReadOnlySpan<short> samples)
    {
        if (samples.IsEmpty)
            return;
        fixed (short* start = samples)
            Sdl.Try(SDL_PutAudioStreamData(Handle, (nint)start, samples.Length * sizeof(short)), "Playing a sound", log);
    }

    public void Finish() => SDL_FlushAudioStream(Handle);

    public void Finish(Func<int, short[]> instead)
    {
        // The device reads on its own thread; it must not find the stream empty on the way.
        SDL_LockAudioStream(Handle);
        var samples = instead(Waiting);
        SDL_ClearAudioStream(Handle);
        Put(samples);
        Finish();
        SDL_UnlockAudioStream(Handle);
    }

    public void Dispose() => SDL_DestroyAudioStream(Handle);
}
