using Conditions;

namespace Client;

/// <summary>Collects statistics until the missions are evaluated.</summary>
public interface IMissionStatsManager
{
    IMissionStats StatObject { get; }

    /// <summary>Replaces everything that the client has counted so far.</summary>
    void SetClientStats(Dictionary<string, object> valueDictionary);
    void SetClientStat(string key, object value);
    void SetServerStats(ObjectValue value);

    /// <summary>Clears all statistics.</summary>
    void OnMissionsEvalDone();
}
