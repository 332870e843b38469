using static SDL.SDL3;
using SDL;

namespace Engine;

internal sealed unsafe class SdlSoundStream : ISoundStream
{
    private readonly int frameSize;

    public SdlSoundStream(int rate, int channels)
    {
        frameSize = channels * sizeof(short);
        var format = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = channels, freq = rate };
        Handle = SDL_CreateAudioStream(&format, null);
        if (Handle == null)
            throw new InvalidOperationException($"No sound of {rate} Hz with {channels} channels can be played: {SDL_GetError()}.");
    }

    public SDL_AudioStream* Handle { get; }

    public float Volume { set => SDL_SetAudioStreamGain(Handle, value); }

    public float Speed { set => SDL_SetAudioStreamFrequencyRatio(Handle, value); }

    public int Waiting => SDL_GetAudioStreamQueued(Handle) / frameSize;

    public void Put(ReadOnlySpan<short> samples)
    {
        fixed (short* start = samples)
            SDL_PutAudioStreamData(Handle, (nint)start, samples.Length * sizeof(short));
    }

    public void Clear() => SDL_ClearAudioStream(Handle);

    public void Finish() => SDL_FlushAudioStream(Handle);

    public void Dispose() => SDL_DestroyAudioStream(Handle);
}
