using System.Buffers.Binary;

namespace Protocol.Rooms;

/// <summary>Walks over the bytes of a position message and stops quietly at their end.</summary>
public ref struct InlineReader(ReadOnlySpan<byte> bytes)
{
    readonly ReadOnlySpan<byte> mBytes = bytes;
    int mAt;

    public readonly int Left => mBytes.Length - mAt;
    public readonly bool IsOver => Left <= 0;

    public readonly sbyte Peek() => IsOver ? (sbyte)-1 : (sbyte)mBytes[mAt];
    public sbyte SByte() => IsOver ? (sbyte)-1 : (sbyte)mBytes[mAt++];

    public int Int()
    {
        int value = BinaryPrimitives.ReadInt32BigEndian(mBytes[mAt..]);
        mAt += 4;
        return value;
    }

    /// <summary>Gives up the rest of a message that is shorter than it says.</summary>
    public bool Fail()
    {
        mAt = mBytes.Length;
        return false;
    }
}
