using System.Buffers.Binary;

namespace Protocol;

/// <summary>Reads key-value objects from their compact binary form. Throws <see cref="BadFrameException"/> if the bytes are invalid.</summary>
public ref struct WireReader
{
    [ThreadStatic] static TextCache? tTexts;

    readonly ReadOnlySpan<byte> mBytes;
    readonly TextCache mTexts;
    int mOffset;

    public WireReader(ReadOnlySpan<byte> bytes)
    {
        mBytes = bytes;
        tTexts ??= new TextCache();
        mTexts = tTexts;
    }

    public readonly int Left => mBytes.Length - mOffset;

    public byte ReadByte()
    {
        if (mOffset >= mBytes.Length) throw new BadFrameException("Message ends early");
        return mBytes[mOffset++];
    }

    /// <summary>Reads an unsigned integer of variable length. Each byte contains seven of its bits, the lowest ones first.</summary>
    public ulong ReadSize()
    {
        ulong value = 0;
        for (int shift = 0; shift < 64; shift += 7)
        {
            byte b = ReadByte();
            value |= (ulong)(b & 0x7f) << shift;
            if (b < 0x80) return value;
        }
        throw new BadFrameException("Number too long");
    }

    /// <summary>Reads an integer with sign, in zigzag encoding: the sign is in the lowest bit, so that negative numbers near 0 are short, too.</summary>
    public long ReadWhole()
    {
        ulong raw = ReadSize();
        return (long)(raw >> 1) ^ -(long)(raw & 1);
    }

    public float ReadFloat() => BinaryPrimitives.ReadSingleLittleEndian(Take(sizeof(float)));
    public double ReadDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Take(sizeof(double)));
    public string ReadText() => mTexts.Get(Take(ReadCount()));
    public KeyValues ReadObject() => ReadObject(depth: 0);

    public string ReadKey()
    {
        int length = ReadCount();
        if (length > LinkLimits.KeyBytes) throw new BadFrameException("Key too long");
        return mTexts.Get(Take(length));
    }

    KeyValues ReadObject(int depth)
    {
        if (depth >= LinkLimits.Depth) throw new BadFrameException("Object nested too deeply");
        // An entry has at least one byte for the length of its key and one for its type.
        int count = ReadCount(bytesPerElement: 2);
        var result = new KeyValues(count);
        for (int i = 0; i < count; i++)
        {
            string key = ReadKey();
            var type = (WireType)ReadByte();
            // Key-value objects keep fractions, even floats, as the bits of a double.
            long bits = 0;
            object? reference = null;
            switch (type)
            {
                case WireType.Null: break;
                case WireType.Bool: bits = ReadByte() != 0 ? 1 : 0; break;
                case WireType.Byte: bits = ReadByte(); break;
                case WireType.Short: bits = (short)ReadWhole(); break;
                case WireType.Int: bits = (int)ReadWhole(); break;
                case WireType.Long: bits = ReadWhole(); break;
                case WireType.Float: bits = BitConverter.DoubleToInt64Bits(ReadFloat()); break;
                case WireType.Double: bits = BitConverter.DoubleToInt64Bits(ReadDouble()); break;
                case WireType.Utf:
                case WireType.Text: reference = ReadText(); break;
                case WireType.Object: reference = ReadObject(depth + 1); break;
                default: reference = ReadArray(type, depth); break;
            }
            result.Append(key, type, bits, reference);
        }
        if (result.HasKeyTwice) throw new BadFrameException("A key comes twice");
        return result;
    }

    Array ReadArray(WireType type, int depth)
    {
        switch (type)
        {
            case WireType.ByteArray: return Take(ReadCount()).ToArray();
            case WireType.BoolArray:
                var bools = new bool[ReadCount()];
                for (int i = 0; i < bools.Length; i++) bools[i] = ReadByte() != 0;
                return bools;
            case WireType.ShortArray:
                var shorts = new short[ReadCount()];
                for (int i = 0; i < shorts.Length; i++) shorts[i] = (short)ReadWhole();
                return shorts;
            case WireType.IntArray:
                var ints = new int[ReadCount()];
                for (int i = 0; i < ints.Length; i++) ints[i] = (int)ReadWhole();
                return ints;
            case WireType.LongArray:
                var longs = new long[ReadCount()];
                for (int i = 0; i < longs.Length; i++) longs[i] = ReadWhole();
                return longs;
            case WireType.FloatArray:
                var floats = new float[ReadCount(sizeof(float))];
                for (int i = 0; i < floats.Length; i++) floats[i] = ReadFloat();
                return floats;
            case WireType.DoubleArray:
                var doubles = new double[ReadCount(sizeof(double))];
                for (int i = 0; i < doubles.Length; i++) doubles[i] = ReadDouble();
                return doubles;
            case WireType.UtfArray:
                var texts = new string[ReadCount()];
                for (int i = 0; i < texts.Length; i++) texts[i] = ReadText();
                return texts;
            case WireType.ObjectArray:
                var objects = new KeyValues[ReadCount()];
                for (int i = 0; i < objects.Length; i++) objects[i] = ReadObject(depth + 1);
                return objects;
            default: throw new BadFrameException("Unknown kind of value " + (byte)type);
        }
    }

    /// <summary>
    /// Reads the number of elements that follow. Throws if the rest of the message can't contain so many, so that a false number reserves no memory.
    /// </summary>
    /// <param name="bytesPerElement">Number of bytes that the shortest element has.</param>
    int ReadCount(int bytesPerElement = 1)
    {
        ulong count = ReadSize();
        if (count > (ulong)(Left / bytesPerElement)) throw new BadFrameException("Message ends early");
        return (int)count;
    }

    ReadOnlySpan<byte> Take(int length)
    {
        if (length > Left) throw new BadFrameException("Message ends early");
        ReadOnlySpan<byte> taken = mBytes.Slice(mOffset, length);
        mOffset += length;
        return taken;
    }
}
