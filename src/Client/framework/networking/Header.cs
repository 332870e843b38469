/*
 * Turns a payload's length into the fixed number of big-endian bytes that FrameWriter puts before
 * it and FrameReader reads back, so both ends must use the same kind of header.
 */
using System.Buffers.Binary;

namespace Quillnet;

/// <summary>How the length of a payload is written in front of it.</summary>
public abstract class Header
{
    public abstract int size { get; }

    /// <summary>The longest payload whose length can be written.</summary>
    public abstract int longestMessage { get; }

    public abstract void WriteLength(int messageLength, Span<byte> header);

    public abstract int ReadLength(ReadOnlySpan<byte> header);
}

public sealed class UShortHeader : Header
{
    public override int size => sizeof(ushort);

    public override int longestMessage => ushort.MaxValue;

    /// <summary>
    /// The cast keeps the low 16 bits, so 65,536 would go out as 0; Client.Send refuses such
    /// lengths beforehand through longestMessage.
    /// </summary>
    public override void WriteLength(int messageLength, Span<byte> header) => BinaryPrimitives.WriteUInt16BigEndian(header, (ushort)messageLength);

    public override int ReadLength(ReadOnlySpan<byte> header) => BinaryPrimitives.ReadUInt16BigEndian(header);
}

public sealed class IntHeader : Header
{
    public override int size => sizeof(int);

    public override int longestMessage => int.MaxValue;

    public override void WriteLength(int messageLength, Span<byte> header) => BinaryPrimitives.WriteInt32BigEndian(header, messageLength);

    /// <summary>
    /// The bytes FF FF FF FF give -1, which FrameReader refuses.
    /// </summary>
    public override int ReadLength(ReadOnlySpan<byte> header) => BinaryPrimitives.ReadInt32BigEndian(header);
}
