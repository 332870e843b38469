using System.Buffers.Binary;
using NVorbis;

namespace Engine;

/// <summary>Reads Vorbis sounds in OGG files.</summary>
internal static class OggFile
{
    private const int PageHeader = 27;
    private const int LongestPage = PageHeader + 255 + 255 * 255;

    /// <summary>Looks at the first and the last page alone: the decoder would take some milliseconds to say the same.</summary>
    public static SoundFormat ReadFormat(Stream file)
    {
        Span<byte> head = stackalloc byte[PageHeader + 1 + 16];
        file.Position = 0;
        file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false);
        if (!IsPage(head) || !head[(PageHeader + 1)..].StartsWith("\u0001vorbis"u8))
            throw new InvalidDataException("it holds neither a WAV nor an OGG Vorbis sound");

        var about = head[(PageHeader + 1 + 11)..];
        var format = new SoundFormat(BinaryPrimitives.ReadInt32LittleEndian(about[1..]), about[0], ReadEnd(file));
        return format is { Rate: > 0, Channels: > 0 } ? format : throw new InvalidDataException($"it says {format.Rate} Hz and {format.Channels} channels");
    }

    public static short[] ReadSamples(Stream file)
    {
        var format = ReadFormat(file);
        var samples = format.NewSamples();
        file.Position = 0;
        using var reader = new VorbisReader(file, closeOnDispose: false);
        var block = new float[4096 * format.Channels];
        // The decoder may give a little more than the file holds: the room says where to stop.
        for (int at = 0, count; at < samples.Length && (count = reader.ReadSamples(block, 0, block.Length)) > 0; at += count)
        {
            for (var i = 0; i < count && at + i < samples.Length; i++)
                samples[at + i] = SoundFile.ToSample(block[i]);
        }
        return samples;
    }

    /// <summary>The last page counts all frames up to its end.</summary>
    private static int ReadEnd(Stream file)
    {
        var tail = new byte[Math.Min(LongestPage, file.Length)];
        file.Position = file.Length - tail.Length;
        file.ReadExactly(tail);
        for (var at = tail.Length - PageHeader; at >= 0; at--)
        {
            if (IsPage(tail.AsSpan(at)) && BinaryPrimitives.ReadInt64LittleEndian(tail.AsSpan(at + 6)) is >= 0 and <= int.MaxValue and var frames)
                return (int)frames;
        }
        throw new InvalidDataException("its last page is missing");
    }

    private static bool IsPage(ReadOnlySpan<byte> at) => at.StartsWith("OggS\0"u8);
}
