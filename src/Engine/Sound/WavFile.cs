/*
 * Turns the samples of a WAV file into 16-bit ones. The constructor walks the chunks up to the
 * samples and keeps only their format and place; ReadSamples goes back there and converts them.
 * Call Is first, for the constructor skips the file's head unchecked. The stream must be able to
 * seek, and stays open for the caller to dispose.
 */
using System.Buffers.Binary;

namespace Engine;

/// <summary>Reads WAV files with whole numbers of 8 to 32 bits or 32-bit floats.</summary>
internal sealed class WavFile
{
    private const int Integers = 1, Floats = 3, SaidLater = 0xFFFE;

    private readonly Stream file;
    private readonly int kind, bytes;
    private readonly long start;

    public WavFile(Stream file)
    {
        this.file = file;
        using var reader = new BinaryReader(file, System.Text.Encoding.ASCII, leaveOpen: true);
        file.Position = 12;
        int channels = 0, rate = 0;
        while (file.Position + 8 <= file.Length)
        {
            var name = reader.ReadUInt32();
            var length = reader.ReadUInt32();
            start = file.Position;
            if (name == Name("fmt "))
            {
                kind = reader.ReadUInt16();
                channels = reader.ReadUInt16();
                rate = reader.ReadInt32();
                file.Position += 6;
                bytes = reader.ReadUInt16() / 8;
                // The longer form of this chunk names the real kind 8 bytes further on, in the
                // first two bytes of an identifier.
                if (kind == SaidLater)
                {
                    file.Position += 8;
                    kind = reader.ReadUInt16();
                }
                // Past this check neither channels nor bytes is 0, so the division that counts the
                // frames can't fail.
                if (channels == 0 || rate <= 0 || !(kind == Integers && bytes is >= 1 and <= 4 || kind == Floats && bytes == 4))
                    throw new InvalidDataException($"its samples are of kind {kind} with {bytes * 8} bits; save it with 16 or 24 bits");
            }
            else if (name == Name("data") && channels > 0)
            {
                // Programs that write while they record leave the length open.
                var there = Math.Min(length, file.Length - start);
                // Only whole frames count: 1003 bytes of 16-bit stereo make 1003 / 4 = 250 frames,
                // and the last 3 bytes are left out.
                Format = new(rate, channels, (int)(there / (bytes * channels)));
                return;
            }
            // Chunks begin at even places, so one of 5 bytes takes up 6.
            file.Position = start + length + length % 2;
        }
        throw new InvalidDataException("it ends before its samples begin");
    }

    public SoundFormat Format { get; }

    public static bool Is(Stream file)
    {
        Span<byte> head = stackalloc byte[12];
        file.Position = 0;
        return file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length && head.StartsWith("RIFF"u8) && head[8..].SequenceEqual("WAVE"u8);
    }

    public short[] ReadSamples()
    {
        var samples = Format.NewSamples();
        var data = new byte[samples.Length * bytes];
        file.Position = start;
        file.ReadExactly(data);
        for (var i = 0; i < samples.Length; i++)
            samples[i] = Sample(data.AsSpan(i * bytes, bytes));
        return samples;
    }

    /// <summary>
    /// Bytes are unsigned with silence at 128, so 0 becomes -32768 and 255 becomes 32512. A float
    /// of 0.5 becomes 16384.
    /// </summary>
    private short Sample(ReadOnlySpan<byte> from) => (kind, bytes) switch
    {
        (Floats, _) => SoundFile.ToSample(BinaryPrimitives.ReadSingleLittleEndian(from)),
        (_, 1) => (short)((from[0] - 128) << 8),
        // The two highest bytes: what is below can't be heard.
        _ => BinaryPrimitives.ReadInt16LittleEndian(from[^2..]),
    };

    /// <summary>
    /// Little-endian as BinaryReader reads, so that both numbers match.
    /// </summary>
    private static uint Name(string chunk) => BinaryPrimitives.ReadUInt32LittleEndian(System.Text.Encoding.ASCII.GetBytes(chunk));
}
