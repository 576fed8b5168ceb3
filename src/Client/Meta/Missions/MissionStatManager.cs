using Conditions;

namespace Client;

/// <summary>What missions are measured by: the statistics of the last match, and what the player has done since they were last worked out.</summary>
public sealed class MissionStatManager
{
    const string kMatchStats = "match_sfs", kClientStats = "client_stat";

    Dictionary<string, object>? clientStatsDict;
    ObjectValue? serverStats;

    public void SetServerStats(ObjectValue value) => serverStats = value;
    public void SetClientStat(string key, object value) => (clientStatsDict ??= [])[key] = value;

    /// <summary>All of it, which then starts anew: each statistic counts once. Null if nothing has happened.</summary>
    public ObjectValue? TakeStats()
    {
        if (serverStats is null && clientStatsDict is null) return null;
        var stats = new ObjectValue();
        if (serverStats != null) stats[kMatchStats] = serverStats;
        if (clientStatsDict != null)
        {
            var client = new ObjectValue();
            foreach (var (key, value) in clientStatsDict)
                if (ToValue(value) is { } known) client[key] = known;
            stats[kClientStats] = client;
        }
        (serverStats, clientStatsDict) = (null, null);
        return stats;
    }

    static Value? ToValue(object value) => value switch
    {
        bool yes => new BooleanValue(yes),
        int number => new IntegerValue(number),
        long number => new LongValue(number),
        float number => new DoubleValue(number),
        string text => new StringValue(text),
        _ => null,
    };
}
