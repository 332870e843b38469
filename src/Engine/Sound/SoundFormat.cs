namespace Engine;

/// <summary>What a sound file says before it is decoded. A frame holds one sample for each channel.</summary>
internal readonly record struct SoundFormat(int Rate, int Channels, int Frames)
{
    public double Length => Rate == 0 ? 0 : (double)Frames / Rate;


    public short[] NewSamples() => new short[Frames * Channels];
}

internal static class SoundFile
{
    public static SoundFormat ReadFormat(Stream file) => WavFile.Is(file) ? new WavFile(file).Format : OggFile.ReadFormat(file);

    public static short[] ReadSamples(Stream file) => WavFile.Is(file) ? new WavFile(file).ReadSamples() : OggFile.ReadSamples(file);

    public static short ToSample(float value) => (short)Math.Clamp(MathF.Round(value * 32768), short.MinValue, short.MaxValue);
}
