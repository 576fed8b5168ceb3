namespace VelMora.Core.Models;

/// <summary>The type that a typed value holds; numbered like the cases of the message.</summary>
public enum VLValueType
{
    None = 0,
    StringValue = 1,
    IntValue = 2,
    LongValue = 3,
    FloatValue = 4,
    DoubleValue = 5,
    BoolValue = 6,
    BytesValue = 7,
}
