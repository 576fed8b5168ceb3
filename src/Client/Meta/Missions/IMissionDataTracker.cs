namespace Client;

/// <summary>Counts what the player does, for missions.</summary>
public interface IMissionDataTracker
{
    void IncrementIntValue(string key, int value);
    void SetValue(string key, object value);
    void ClearTrackedData();
    void RaiseTrackedDataUpdated();

    /// <summary>Stores the player's hero, with level and skin.</summary>
    void GetHeroData();

    /// <summary>Reads from a match's data how many friends take part, and stores the number.</summary>
    void GetFriendPlayData(Dictionary<string, object> matchDict);
}
