using System.Buffers.Binary;

namespace Protocol.Rooms;

/// <summary>Reads the bytes of a position message. Single bytes beyond the end are read as -1.</summary>
public ref struct InlineReader(ReadOnlySpan<byte> bytes)
{
    readonly ReadOnlySpan<byte> mBytes = bytes;
    int mOffset;

    public readonly int Left => mBytes.Length - mOffset;
    public readonly bool IsOver => Left <= 0;

    public readonly sbyte Peek() => IsOver ? (sbyte)-1 : (sbyte)mBytes[mOffset];
    public sbyte SByte() => IsOver ? (sbyte)-1 : (sbyte)mBytes[mOffset++];

    public int Int()
    {
        int value = BinaryPrimitives.ReadInt32BigEndian(mBytes[mOffset..]);
        mOffset += 4;
        return value;
    }

    /// <summary>Skips the rest of a message that is too short. Always returns false.</summary>
    public bool Fail()
    {
        mOffset = mBytes.Length;
        return false;
    }
}
