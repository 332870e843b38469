namespace Engine;

/// <summary>What a sound file says before it is decoded. A frame holds one sample for each channel.</summary>
internal readonly record struct SoundFormat(int Rate, int Channels, int Frames)
{
    public double Length => Rate == 0 ? 0 : (double)Frames / Rate;

    public short[] NewSamples() => new short[Frames * Channels];
}

internal static class SoundFile
{
    /// <summary>Six minutes of music in stereo. All of a sound is decoded at once, and a few kilobytes of packed silence can last for hours.</summary>
    private const int MostSamples = 6 * 60 * 48_000 * 2;

    public static SoundFormat ReadFormat(Stream file)
    {
        var format = WavFile.Is(file) ? new WavFile(file).Format : OggFile.ReadFormat(file);
        if ((long)format.Frames * format.Channels > MostSamples)
            throw new InvalidDataException($"it has {format.Frames} samples in {format.Channels} channels, and {MostSamples} are allowed together");
        return format;
    }

    public static short[] ReadSamples(Stream file) => WavFile.Is(file) ? new WavFile(file).ReadSamples() : OggFile.ReadSamples(file);

    public static short ToSample(float value) => (short)Math.Clamp(MathF.Round(value * 32768), short.MinValue, short.MaxValue);
}
