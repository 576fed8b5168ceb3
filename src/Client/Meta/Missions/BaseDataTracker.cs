namespace Client;

/// <summary>Base class for trackers. A tracker counts what the player does, so that missions can advance.</summary>
public abstract class BaseDataTracker : IMissionDataTracker
{
    const string FriendInGameCountKey = "fplay";

    readonly Dictionary<string, object> data = [];

    public Dictionary<string, object> GetTrackedData() => new(data);
    public void SetValue(string key, object value) => data[key] = value;
    public void IncrementIntValue(string key, int value) => data[key] = value + (data.GetValueOrDefault(key) as int? ?? 0);

    /// <summary>Stores the player's hero, with level and skin.</summary>
    public void GetHeroData()
    {
        if (GameManager.GetInstance().CurrentHero is not { } hero) return;
        SetValue("hid", hero.Configuration.BaseId);
        SetValue("hlvl", hero.Configuration.Level);
        if (hero.HeroAvatar is not { } avatar) return;
        SetValue("skid", avatar.SkinId);
        if (avatar.SkinData is { } skin) SetValue("skrty", skin.Rarity);
    }

    /// <summary>Reads from a match's data how many friends take part, and stores the number.</summary>
    public void GetFriendPlayData(Dictionary<string, object> matchDict) =>
        SetValue(FriendInGameCountKey, matchDict.GetValueOrDefault("friendCount") as int? ?? 0);

    public void ClearTrackedData() => data.Clear();
    public void RaiseTrackedDataUpdated() => QZ_GameEventHandler.Instance().OnTrackedDataUpdated?.Invoke(this);
}
