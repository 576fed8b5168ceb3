/*
 * Builds a key-value object through chained calls, so that optional values need no null checks at
 * the call site. A chain starts with one of the Builder methods, which wrap a new or a given
 * object, and ends with Build. Each step in between either puts a value and wraps the object that
 * the Put method returns, or hands back the same builder if there is nothing to put.
 */
using System.Runtime.CompilerServices;

namespace Protocol;

/// <summary>Fills a key-value object, but leaves out values that are null.</summary>
public readonly struct SFSBuilder
{
    readonly KeyValues mObject;

    SFSBuilder(KeyValues sfsObject) => mObject = sfsObject;

    public static SFSBuilder Builder() => new(new KeyValues());
    /// <summary>
    /// The chain's first Put is called on the caller's own object, not on a copy.
    /// </summary>
    public static SFSBuilder Builder(KeyValues sfsObject) => new(sfsObject);

    /// <summary>
    /// Hands out the held object itself, without copying or checking it.
    /// </summary>
    public KeyValues Build() => mObject;

    /// <summary>
    /// Only null is left out here and in the methods for numbers: false and 0 are put, so WithInt
    /// with 0 adds an entry.
    /// </summary>
    public SFSBuilder WithBool(string key, bool? value) => value is { } set ? With(mObject.PutBool(key, set)) : this;
    public SFSBuilder WithByte(string key, byte? value) => value is { } set ? With(mObject.PutByte(key, set)) : this;
    public SFSBuilder WithShort(string key, short? value) => value is { } set ? With(mObject.PutShort(key, set)) : this;
    public SFSBuilder WithInt(string key, int? value) => value is { } set ? With(mObject.PutInt(key, set)) : this;
    public SFSBuilder WithLong(string key, long? value) => value is { } set ? With(mObject.PutLong(key, set)) : this;
    public SFSBuilder WithFloat(string key, float? value) => value is { } set ? With(mObject.PutFloat(key, set)) : this;
    public SFSBuilder WithDouble(string key, double? value) => value is { } set ? With(mObject.PutDouble(key, set)) : this;

    /// <summary>Puts an enumeration of one byte. Its value 0 stands for none and is left out.</summary>
    public SFSBuilder WithEnum<T>(string key, T value) where T : struct, Enum
    {
        // Reinterprets the value's memory as a byte, which avoids boxing. The constraint doesn't
        // check the size, so T must have byte as its underlying type.
        byte number = Unsafe.As<T, byte>(ref value);
        return number == 0 ? this : With(mObject.PutByte(key, number));
    }

    public SFSBuilder WithText(string key, string? value) => value is null ? this : With(mObject.PutText(key, value));
    public SFSBuilder WithUtfstring(string key, string? value) => value is null ? this : With(mObject.PutUtf(key, value));

    /// <summary>
    /// An empty array isn't null, so it is put.
    /// </summary>
    public SFSBuilder WithBoolArray(string key, bool[]? value) => value is null ? this : With(mObject.PutBools(key, value));
    public SFSBuilder WithByteArray(string key, byte[]? value) => value is null ? this : With(mObject.PutBytes(key, value));
    public SFSBuilder WithShortArray(string key, short[]? value) => value is null ? this : With(mObject.PutShorts(key, value));
    public SFSBuilder WithIntArray(string key, int[]? value) => value is null ? this : With(mObject.PutInts(key, value));
    public SFSBuilder WithLongArray(string key, long[]? value) => value is null ? this : With(mObject.PutLongs(key, value));
    public SFSBuilder WithFloatArray(string key, float[]? value) => value is null ? this : With(mObject.PutFloats(key, value));
    public SFSBuilder WithDoubleArray(string key, double[]? value) => value is null ? this : With(mObject.PutDoubles(key, value));
    public SFSBuilder WithUtfstringArray(string key, string[]? value) => value is null ? this : With(mObject.PutTexts(key, value));

    /// <summary>
    /// The mapper runs only for a value that isn't null.
    /// </summary>
    public SFSBuilder WithSFSObject<T>(string key, T? value, Func<T, KeyValues> mapper) where T : class =>
        value is null ? this : With(mObject.PutObject(key, mapper(value)));

    /// <summary>
    /// Select is lazy, so the mapper runs once the sequence is enumerated. It gets null elements,
    /// too.
    /// </summary>
    public SFSBuilder WithSFSArray<T>(string key, IEnumerable<T>? list, Func<T, KeyValues> mapper) =>
        list is null ? this : With(mObject.PutObjects(key, list.Select(mapper)));

    /// <summary>
    /// Unlike a null passed to the other methods, this adds an entry.
    /// </summary>
    public SFSBuilder WithNull(string key) => With(mObject.PutNull(key));

    /// <summary>Continues with the object that a Put method has filled and returned.</summary>
    static SFSBuilder With(KeyValues filled) => new(filled);
}
