using Api;

namespace Client;

/// <summary>Hears of clips and of what they paid.</summary>
public interface IAdAnalytics
{
    void LogAdEvent(AdLogArgs adLogArgs);
    void LogAdTransaction(string placementId, IEnumerable<Reward> rewards, string purpose);
}
