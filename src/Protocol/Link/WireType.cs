namespace Protocol;

/// <summary>The kinds of value that a key-value object can hold on the wire.</summary>
public enum WireType : byte
{
    None,
    Null,
    Bool,
    Byte,
    Short,
    Int,
    Long,
    Float,
    Double,
    Utf,
    Text,
    Object,
    BoolArray,
    ByteArray,
    ShortArray,
    IntArray,
    LongArray,
    FloatArray,
    DoubleArray,
    UtfArray,
    ObjectArray,
}
