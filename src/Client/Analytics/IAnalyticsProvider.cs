namespace Tarsel.Analytics;

/// <summary>Somebody who is told what happens in the game.</summary>
public interface IAnalyticsProvider
{
    string ProviderName { get; }
    void SetUserId(string userId);
    void LogEvent(string eventName, IReadOnlyDictionary<string, object?> parameters);
}
