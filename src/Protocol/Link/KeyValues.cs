using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace Protocol;

/// <summary>
/// A typed key-value object of the realtime link: keeps the order of its keys and the wire type of every value.
/// A missing key reads as 0, false or null.
/// </summary>
public sealed class KeyValues
{
    /// <summary>One key with its value. Numbers and booleans are in <c>Bits</c>, fractions as the bits of a double. Everything else is in <c>Ref</c>.</summary>
    internal struct Entry
    {
        public string Key;
        public object? Ref;
        public long Bits;
        public WireType Type;
    }

    /// <summary>Number of keys up to which comparing each with the others is faster than building a set.</summary>
    const int kMaxComparedKeys = 24;

    static readonly Entry[] Nothing = [];

    Entry[] mEntries;
    int mCount;

    public KeyValues() => mEntries = Nothing;

    public KeyValues(int capacity) => mEntries = capacity == 0 ? Nothing : new Entry[capacity];

    public int Count => mCount;

    public IEnumerable<string> Keys
    {
        get
        {
            for (int i = 0; i < mCount; i++) yield return mEntries[i].Key;
        }
    }

    internal bool HasKeyTwice
    {
        get
        {
            if (mCount > kMaxComparedKeys) return Keys.ToHashSet().Count < mCount;
            // Find returns the first entry with the key, which is an earlier one if the key comes twice.
            for (int i = 1; i < mCount; i++)
                if (Find(mEntries[i].Key) < i) return true;
            return false;
        }
    }

    internal ReadOnlySpan<Entry> Entries => mEntries.AsSpan(0, mCount);

    public string KeyAt(int index) => Entries[index].Key;
    public int IntAt(int index) => (int)Whole(in Entries[index]);
    public string? TextAt(int index) => Entries[index].Ref as string;

    /// <summary>Whether the object, or one inside it, contains a text with more than this number of letters.</summary>
    public bool HasTextOver(int letters)
    {
        foreach (ref readonly Entry entry in Entries)
            switch (entry.Ref)
            {
                case string text when text.Length > letters:
                case string[] texts when Array.Exists(texts, t => t.Length > letters):
                case KeyValues inner when inner.HasTextOver(letters):
                case KeyValues[] objects when Array.Exists(objects, o => o.HasTextOver(letters)):
                    return true;
            }
        return false;
    }

    public bool Has(string key) => Find(key) >= 0;

    /// <summary>Type of a key's value; <see cref="WireType.None"/> if the key is absent.</summary>
    public WireType TypeOf(string key)
    {
        int i = Find(key);
        return i < 0 ? WireType.None : mEntries[i].Type;
    }

    /// <summary>The value of a key as a C# object, for callers that don't know its type; null if the key is absent.</summary>
    public object? Get(string key)
    {
        int i = Find(key);
        if (i < 0) return null;
        ref Entry entry = ref mEntries[i];
        return entry.Type switch
        {
            WireType.Bool => entry.Bits != 0,
            WireType.Byte => (byte)entry.Bits,
            WireType.Short => (short)entry.Bits,
            WireType.Int => (int)entry.Bits,
            WireType.Long => entry.Bits,
            WireType.Float => (float)BitConverter.Int64BitsToDouble(entry.Bits),
            WireType.Double => BitConverter.Int64BitsToDouble(entry.Bits),
            _ => entry.Ref,
        };
    }

    public bool GetBool(string key) => Whole(key) != 0;
    public byte GetByte(string key) => (byte)Whole(key);
    public short GetShort(string key) => (short)Whole(key);
    public int GetInt(string key) => (int)Whole(key);
    public long GetLong(string key) => Whole(key);
    public float GetFloat(string key) => (float)GetDouble(key);

    public double GetDouble(string key)
    {
        int i = Find(key);
        if (i < 0) return 0;
        ref Entry entry = ref mEntries[i];
        return entry.Type switch
        {
            WireType.Float or WireType.Double => BitConverter.Int64BitsToDouble(entry.Bits),
            >= WireType.Bool and <= WireType.Long => entry.Bits,
            _ => 0,
        };
    }

    public string? GetText(string key) => Reference<string>(key);
    public KeyValues? GetObject(string key) => Reference<KeyValues>(key);
    public KeyValues[]? GetObjects(string key) => Reference<KeyValues[]>(key);
    public bool[]? GetBools(string key) => Reference<bool[]>(key);
    public byte[]? GetBytes(string key) => Reference<byte[]>(key);
    public short[]? GetShorts(string key) => Reference<short[]>(key);
    public int[]? GetInts(string key) => Reference<int[]>(key);
    public long[]? GetLongs(string key) => Reference<long[]>(key);
    public float[]? GetFloats(string key) => Reference<float[]>(key);
    public double[]? GetDoubles(string key) => Reference<double[]>(key);
    public string[]? GetTexts(string key) => Reference<string[]>(key);

    public KeyValues PutNull(string key) => Put(key, WireType.Null, bits: 0);
    public KeyValues PutBool(string key, bool value) => Put(key, WireType.Bool, value ? 1 : 0);
    public KeyValues PutByte(string key, byte value) => Put(key, WireType.Byte, value);
    public KeyValues PutShort(string key, short value) => Put(key, WireType.Short, value);
    public KeyValues PutInt(string key, int value) => Put(key, WireType.Int, value);
    public KeyValues PutLong(string key, long value) => Put(key, WireType.Long, value);
    public KeyValues PutFloat(string key, float value) => Put(key, WireType.Float, BitConverter.DoubleToInt64Bits(value));
    public KeyValues PutDouble(string key, double value) => Put(key, WireType.Double, BitConverter.DoubleToInt64Bits(value));

    /// <summary>Puts a short text. Null is sent and read back as null.</summary>
    public KeyValues PutUtf(string key, string? value) => PutRef(key, WireType.Utf, value);

    /// <summary>Puts a long text. It is read in the same way as a short one.</summary>
    public KeyValues PutText(string key, string? value) => PutRef(key, WireType.Text, value);

    public KeyValues PutObject(string key, KeyValues? value) => PutRef(key, WireType.Object, value);
    public KeyValues PutObjects(string key, params KeyValues[]? value) => PutRef(key, WireType.ObjectArray, value);
    public KeyValues PutObjects(string key, IEnumerable<KeyValues>? value) => PutRef(key, WireType.ObjectArray, value?.ToArray());
    public KeyValues PutBools(string key, bool[]? value) => PutRef(key, WireType.BoolArray, value);
    public KeyValues PutBytes(string key, byte[]? value) => PutRef(key, WireType.ByteArray, value);
    public KeyValues PutShorts(string key, short[]? value) => PutRef(key, WireType.ShortArray, value);
    public KeyValues PutInts(string key, int[]? value) => PutRef(key, WireType.IntArray, value);
    public KeyValues PutLongs(string key, long[]? value) => PutRef(key, WireType.LongArray, value);
    public KeyValues PutFloats(string key, float[]? value) => PutRef(key, WireType.FloatArray, value);
    public KeyValues PutDoubles(string key, double[]? value) => PutRef(key, WireType.DoubleArray, value);
    public KeyValues PutTexts(string key, string[]? value) => PutRef(key, WireType.UtfArray, value);
    public KeyValues PutTexts(string key, IEnumerable<string>? value) => PutRef(key, WireType.UtfArray, value?.ToArray());

    /// <summary>The object as readable text, for logs and failed tests.</summary>
    public override string ToString()
    {
        var text = new StringBuilder();
        Write(text);
        return text.ToString();
    }

    internal void Append(string key, WireType type, long bits, object? reference)
    {
        if (mCount == mEntries.Length) Array.Resize(ref mEntries, Math.Max(4, mCount * 2));
        ref Entry entry = ref mEntries[mCount++];
        entry.Key = key;
        entry.Type = type;
        entry.Bits = bits;
        entry.Ref = reference;
    }

    KeyValues PutRef(string key, WireType type, object? value)
    {
        WireType sentType = value is null ? WireType.Null : type;
        return Put(key, sentType, bits: 0, value);
    }

    KeyValues Put(string key, WireType type, long bits, object? reference = null)
    {
        int i = Find(key);
        if (i < 0)
        {
            Append(key, type, bits, reference);
            return this;
        }
        ref Entry entry = ref mEntries[i];
        entry.Type = type;
        entry.Bits = bits;
        entry.Ref = reference;
        return this;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    int Find(string key)
    {
        Entry[] entries = mEntries;
        for (int i = 0; i < mCount; i++)
        {
            string known = entries[i].Key;
            // Compares the letters last, since each access to a value comes through here.
            if (ReferenceEquals(known, key) || (known.Length == key.Length && known == key)) return i;
        }
        return -1;
    }

    long Whole(string key)
    {
        int i = Find(key);
        return i < 0 ? 0 : Whole(in mEntries[i]);
    }

    static long Whole(in Entry entry) => entry.Type switch
    {
        >= WireType.Bool and <= WireType.Long => entry.Bits,
        WireType.Float or WireType.Double => (long)BitConverter.Int64BitsToDouble(entry.Bits),
        _ => 0,
    };

    T? Reference<T>(string key) where T : class
    {
        int i = Find(key);
        return i < 0 ? null : mEntries[i].Ref as T;
    }

    void Write(StringBuilder text)
    {
        text.Append('{');
        for (int i = 0; i < mCount; i++)
        {
            if (i > 0) text.Append(", ");
            text.Append(mEntries[i].Key).Append(": ");
            switch (mEntries[i].Ref)
            {
                case KeyValues inner: inner.Write(text); break;
                case string s: text.Append('"').Append(s).Append('"'); break;
                case Array a: text.Append('[').Append(string.Join(", ", a.Cast<object>())).Append(']'); break;
                default: text.Append(Convert.ToString(Get(mEntries[i].Key), CultureInfo.InvariantCulture) ?? "null"); break;
            }
        }
        text.Append('}');
    }
}
