using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace common.comm;

/// <summary>For whoever frames messages by hand: two bytes of length, the high one first, then the message.</summary>
public static class ByteUtils
{
    private const int LengthSize = sizeof(ushort);

    public static byte[] AddLength(byte[] data) => [(byte)(data.Length >> 8), (byte)data.Length, .. data];

    /// <returns>65535 when not even one byte of a message follows the length.</returns>
    public static int ReadLength(Stream stream) => stream.Length - stream.Position > LengthSize ? stream.ReadByte() << 8 | stream.ReadByte() : ushort.MaxValue;

    /// <returns>0 when not even one byte of a message follows the length.</returns>
    public static int GetLength(byte[] data) => data.Length > LengthSize ? BinaryPrimitives.ReadUInt16BigEndian(data) : 0;

    public static byte[] Combine(byte[] first, byte[] second) => [.. first, .. second];

    public static byte[] SubByteArray(byte[] data, int start, int len) => data[start..(start + len)];

    /// <summary>The text as it lies in memory, two bytes for each character.</summary>
    public static byte[] EncodeToBytes(string text) => MemoryMarshal.AsBytes(text.AsSpan()).ToArray();

    public static string GetString(byte[] bytes) => new(MemoryMarshal.Cast<byte, char>(bytes));
}
