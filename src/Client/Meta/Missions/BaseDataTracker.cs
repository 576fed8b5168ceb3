namespace Client;

/// <summary>Counts something that missions ask for, and tells when it has changed.</summary>
public abstract class BaseDataTracker
{
    readonly Dictionary<string, object> data = [];

    public Dictionary<string, object> GetTrackedData() => new(data);
    public void SetValue(string key, object value) => data[key] = value;
    public void IncrementIntValue(string key, int value) => data[key] = value + (data.GetValueOrDefault(key) as int? ?? 0);
    public void ClearTrackedData() => data.Clear();
    public void RaiseTrackedDataUpdated() => QZ_GameEventHandler.Instance().OnTrackedDataUpdated?.Invoke(this);
}
