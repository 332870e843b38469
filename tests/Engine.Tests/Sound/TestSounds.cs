using System.Buffers.Binary;

namespace Engine.Tests;

internal static class TestSounds
{
    /// <summary>A WAV file of the given samples, channels in turn.</summary>
    public static byte[] Wav(int rate, int channels, ReadOnlySpan<byte> data, int bits = 16, bool floats = false)
    {
        var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        writer.Write(36 + data.Length);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)(floats ? 3 : 1));
        writer.Write((short)channels);
        writer.Write(rate);
        writer.Write(rate * channels * bits / 8);
        writer.Write((short)(channels * bits / 8));
        writer.Write((short)bits);
        writer.Write("data"u8);
        writer.Write(data.Length);
        writer.Write(data);
        return file.ToArray();
    }

    public static byte[] Wav(int rate, params short[] samples)
    {
        var data = new byte[samples.Length * 2];
        for (var i = 0; i < samples.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(i * 2), samples[i]);
        return Wav(rate, 1, data);
    }

    /// <summary>The only page of an OGG file in one channel, which says how long the sound is and has nothing of it.</summary>
    public static byte[] OggHead(int rate, long frames) =>
    [
        .. "OggS\0\u0002"u8, .. BitConverter.GetBytes(frames), .. new byte[12], 1, 30,
        .. "\u0001vorbis"u8, .. new byte[4], 1, .. BitConverter.GetBytes(rate), .. new byte[14],
    ];

    /// <summary>A sound of a length that nobody listens to.</summary>
    public static SoundClip AddSound(this Host host, string name, double seconds) => host.AddSound(name, Wav(1000, new short[(int)(seconds * 1000)]));

    public static SoundClip AddSound(this Host host, string name, byte[] wav)
    {
        host.SoundStore.Add([name + ".wav"], _ => new MemoryStream(wav));
        return host.SoundStore.Get(name);
    }
}
