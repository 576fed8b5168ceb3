namespace Protocol;

/// <summary>Types of the values in a key-value object, as they are sent.</summary>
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
