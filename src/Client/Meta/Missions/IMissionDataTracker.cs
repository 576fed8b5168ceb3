namespace Client;

/// <summary>Counts something that missions ask for.</summary>
public interface IMissionDataTracker
{
    void IncrementIntValue(string key, int value);
    void SetValue(string key, object value);
    void ClearTrackedData();
    void RaiseTrackedDataUpdated();

    /// <summary>As whom the player plays.</summary>
    void GetHeroData();

    /// <summary>With how many friends, by what the match tells of itself.</summary>
    void GetFriendPlayData(Dictionary<string, object> matchDict);
}
