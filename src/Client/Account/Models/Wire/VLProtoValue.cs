using Api;
using Google.Protobuf.Collections;
using Protocol;

namespace VelMora.Core.Models;

/// <summary>A typed value backed by a protobuf message.</summary>
public sealed class VLProtoValue : VLValue
{
    readonly Value _proto;

    public VLProtoValue() => _proto = new Value();

    public VLProtoValue(Value proto) => _proto = proto;

    public VLProtoValue(object? value) => _proto = Values.ToValue(value);

    public override object? valueObject
    {
        get => Values.ToPlain(_proto);
        set => _proto.Set(value);
    }

    public override bool IsBool => _proto.ValueCase == Value.ValueOneofCase.BoolValue;
    public override bool IsFloat => _proto.ValueCase == Value.ValueOneofCase.FloatValue;
    public override bool IsString => _proto.ValueCase == Value.ValueOneofCase.StringValue;
    public override bool IsInt => _proto.ValueCase == Value.ValueOneofCase.IntValue;
    public override bool IsLong => _proto.ValueCase == Value.ValueOneofCase.LongValue;
    // Both enums have the same numbers.
    public override VLValueType ValueType => (VLValueType)_proto.ValueCase;

    public Value GetProtoObject() => _proto;

    /// <summary>Converts the values for a request; null if there are none.</summary>
    public static Dictionary<string, Value>? ToValueDictionary(IReadOnlyDictionary<string, object?>? dictionary) =>
        dictionary is { Count: > 0 } ? dictionary.ToDictionary(entry => entry.Key, entry => Values.ToValue(entry.Value)) : null;

    /// <summary>Converts the values to a map field of a message; null if there are none.</summary>
    public static MapField<string, Value>? ToMapField(IReadOnlyDictionary<string, object?>? dictionary) =>
        ToValueDictionary(dictionary) is { } values ? new MapField<string, Value> { values } : null;
}
