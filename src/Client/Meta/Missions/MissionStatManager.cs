/*
 * Buffers statistics between two evaluations of the missions. The setters fill one MissionStats
 * object, and reading its stats builds a fresh tree with the server's part and the client's part
 * under separate keys. MissionManager evaluates against that tree, then calls OnMissionsEvalDone,
 * which empties the buffer so that nothing is counted twice.
 */
using Conditions;

namespace Client;

/// <summary>Keeps the statistics of the last match and of the player's actions until the missions have been evaluated.</summary>
public sealed class MissionStatManager : IMissionStatsManager
{
    readonly MissionStats currentStats = new();

    public IMissionStats StatObject => currentStats;

    public void SetServerStats(ObjectValue value) => currentStats.serverStats = value;
    /// <summary>
    /// Keeps the given dictionary itself, so a later SetClientStat writes into the caller's object.
    /// </summary>
    public void SetClientStats(Dictionary<string, object> valueDictionary) => currentStats.clientStatsDict = valueDictionary;
    /// <summary>
    /// Overwrites instead of adding: setting a key to 2 and then to 3 leaves 3, not 5.
    /// </summary>
    public void SetClientStat(string key, object value) => (currentStats.clientStatsDict ??= [])[key] = value;

    public void OnMissionsEvalDone()
    {
        currentStats.serverStats = null;
        currentStats.clientStatsDict = null;
    }

    sealed class MissionStats : IMissionStats
    {
        const string kMatchStats = "match_sfs", kClientStats = "client_stat";

        public Dictionary<string, object>? clientStatsDict;

        public ObjectValue? serverStats { get; set; }

        public ObjectValue? stats
        {
            get
            {
                // Null tells EvaluateMissions that there is nothing to evaluate.
                if (serverStats is null && clientStatsDict is null) return null;
                var all = new ObjectValue();
                if (serverStats != null) all[kMatchStats] = serverStats;
                if (clientStatsDict is null) return all;
                var client = new ObjectValue();
                // Values that ToValue can't convert, such as a double, are left out without an
                // error.
                foreach (var (key, value) in clientStatsDict)
                    if (ToValue(value) is { } known) client[key] = known;
                all[kClientStats] = client;
                return all;
            }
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
}
