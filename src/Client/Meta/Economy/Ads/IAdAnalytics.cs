using Api;

namespace Client;

/// <summary>Logs ads and the rewards that they paid.</summary>
public interface IAdAnalytics
{
    void LogAdEvent(AdLogArgs adLogArgs);
    void LogAdTransaction(string placementId, IEnumerable<Reward> rewards, string purpose);
}
