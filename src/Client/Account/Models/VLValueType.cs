namespace VelMora.Core.Models;

/// <summary>Type of a <see cref="VLValue"/>. The numbers are those of <see cref="Api.Value.ValueOneofCase"/>.</summary>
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
