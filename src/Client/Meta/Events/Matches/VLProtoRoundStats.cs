/*
 * Holds statistics twice, as values in the inherited dictionary and as entries of a RoundStats
 * message, and updates both on changes made through AddStat and SetStats.
 */
using Api;

namespace Client;

/// <summary>Statistics of a round that are also written to a protobuf message.</summary>
public sealed class VLProtoRoundStats : VLRoundStats
{
    readonly RoundStats _proto;

    public VLProtoRoundStats(RoundStats proto)
    {
        _proto = proto;
        foreach (var (key, value) in proto.Stats) base.stats[key] = new VLProtoValue(value);
    }

    public VLProtoRoundStats(string roundId) : this(new RoundStats { RoundId = roundId })
    {
    }

    public override string roundId
    {
        get => _proto.RoundId;
        set => _proto.RoundId = value;
    }

    public override void AddStat(string key, object? value)
    {
        base.AddStat(key, value);
        // The cast relies on the constructor and the base method storing VLProtoValue objects.
        _proto.Stats[key] = ((VLProtoValue)stats[key]).GetProtoObject();
    }

    public override void SetStats(Dictionary<string, VLValue> map)
    {
        // Installs a new dictionary rather than clearing the old one, so the loop still works if
        // map is this round's own statistics.
        base.SetStats([]);
        _proto.Stats.Clear();
        foreach (var (key, value) in map) AddStat(key, value.valueObject);
    }

    public RoundStats GetProtoObject() => _proto;
}
