using System.Buffers.Binary;
using System.Text;

namespace Protocol;

/// <summary>Writes key-value objects in their compact binary form. The buffer grows as needed and can be reused.</summary>
public sealed class WireWriter
{
    /// <summary>Number of bytes that 64 bits take if each byte contains seven of them.</summary>
    const int kMaxSizeBytes = 10;

    /// <summary>Greatest length that fits into a single byte, of which one bit tells whether more bytes follow.</summary>
    const int kMaxShortSize = 127;

    const int kMaxBytesPerCharacter = 3;

    /// <summary>Number of characters up to which the length of a text always fits into a single byte.</summary>
    const int kMaxShortText = kMaxShortSize / kMaxBytesPerCharacter;

    byte[] mBuffer = new byte[1024];
    int mLength;

    public int Length => mLength;
    public ReadOnlySpan<byte> Written => mBuffer.AsSpan(0, mLength);
    internal ReadOnlyMemory<byte> Memory => mBuffer.AsMemory(0, mLength);

    public void Clear() => mLength = 0;

    public void WriteByte(byte value)
    {
        Reserve(1);
        mBuffer[mLength++] = value;
    }

    public void WriteBytes(ReadOnlySpan<byte> bytes)
    {
        Reserve(bytes.Length);
        bytes.CopyTo(mBuffer.AsSpan(mLength));
        mLength += bytes.Length;
    }

    /// <summary>Writes an integer without sign with seven bits in each byte, the lowest ones first.</summary>
    public void WriteSize(ulong value)
    {
        Reserve(kMaxSizeBytes);
        while (value >= 0x80)
        {
            mBuffer[mLength++] = (byte)(value | 0x80);
            value >>= 7;
        }
        mBuffer[mLength++] = (byte)value;
    }

    /// <summary>Writes an integer with sign, in zigzag encoding: the sign moves to the lowest bit, so that negative numbers near 0 are short, too.</summary>
    public void WriteWhole(long value) => WriteSize((ulong)((value << 1) ^ (value >> 63)));

    public void WriteFloat(float value)
    {
        Reserve(4);
        BinaryPrimitives.WriteSingleLittleEndian(mBuffer.AsSpan(mLength), value);
        mLength += 4;
    }

    public void WriteDouble(double value)
    {
        Reserve(8);
        BinaryPrimitives.WriteDoubleLittleEndian(mBuffer.AsSpan(mLength), value);
        mLength += 8;
    }

    public void WriteText(string text)
    {
        if (text.Length <= kMaxShortText)
        {
            // The byte with the length is filled in after the text.
            Reserve(1 + text.Length * kMaxBytesPerCharacter);
            int written = Encoding.UTF8.GetBytes(text, mBuffer.AsSpan(mLength + 1));
            mBuffer[mLength] = (byte)written;
            mLength += 1 + written;
            return;
        }
        int bytes = Encoding.UTF8.GetByteCount(text);
        WriteSize((ulong)bytes);
        Reserve(bytes);
        mLength += Encoding.UTF8.GetBytes(text, mBuffer.AsSpan(mLength));
    }

    /// <summary>Overwrites the four bytes at the position with the number, its lowest byte first.</summary>
    internal void PatchInt(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(mBuffer.AsSpan(at), value);

    public void WriteObject(KeyValues value) => WriteObject(value, depth: 0);

    void WriteObject(KeyValues value, int depth)
    {
        if (depth >= LinkLimits.Depth) throw new InvalidOperationException("Object nested too deeply to be sent");
        ReadOnlySpan<KeyValues.Entry> entries = value.Entries;
        WriteSize((ulong)entries.Length);
        foreach (ref readonly KeyValues.Entry entry in entries)
        {
            WriteText(entry.Key);
            WriteByte((byte)entry.Type);
            WriteValue(entry, depth);
        }
    }

    void WriteValue(in KeyValues.Entry entry, int depth)
    {
        switch (entry.Type)
        {
            case WireType.Null: break;
            case WireType.Bool:
            case WireType.Byte: WriteByte((byte)entry.Bits); break;
            case WireType.Short:
            case WireType.Int:
            case WireType.Long: WriteWhole(entry.Bits); break;
            // An entry keeps a float as a double, too.
            case WireType.Float: WriteFloat((float)BitConverter.Int64BitsToDouble(entry.Bits)); break;
            case WireType.Double: WriteDouble(BitConverter.Int64BitsToDouble(entry.Bits)); break;
            case WireType.Utf:
            case WireType.Text: WriteText((string)entry.Ref!); break;
            case WireType.Object: WriteObject((KeyValues)entry.Ref!, depth + 1); break;
            default: WriteArray(entry, depth); break;
        }
    }

    void WriteArray(in KeyValues.Entry entry, int depth)
    {
        WriteSize((ulong)((Array)entry.Ref!).Length);
        switch (entry.Ref)
        {
            case byte[] bytes: WriteBytes(bytes); break;
            case bool[] bools: foreach (bool b in bools) WriteByte(b ? (byte)1 : (byte)0); break;
            case short[] shorts: foreach (short s in shorts) WriteWhole(s); break;
            case int[] ints: foreach (int i in ints) WriteWhole(i); break;
            case long[] longs: foreach (long l in longs) WriteWhole(l); break;
            case float[] floats: foreach (float f in floats) WriteFloat(f); break;
            case double[] doubles: foreach (double d in doubles) WriteDouble(d); break;
            case string[] texts: foreach (string t in texts) WriteText(t ?? ""); break;
            case KeyValues[] objects: foreach (KeyValues o in objects) WriteObject(o, depth + 1); break;
        }
    }

    void Reserve(int bytes)
    {
        if (mLength + bytes > mBuffer.Length)
            Array.Resize(ref mBuffer, Math.Max(mBuffer.Length * 2, mLength + bytes));
    }
}
