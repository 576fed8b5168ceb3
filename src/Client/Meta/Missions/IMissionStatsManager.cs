using Conditions;

namespace Client;

/// <summary>Gathers what missions are measured by until they are worked out.</summary>
public interface IMissionStatsManager
{
    IMissionStats StatObject { get; }

    /// <summary>In place of all that the player has done so far.</summary>
    void SetClientStats(Dictionary<string, object> valueDictionary);
    void SetClientStat(string key, object value);
    void SetServerStats(ObjectValue value);

    /// <summary>Everything starts anew.</summary>
    void OnMissionsEvalDone();
}
