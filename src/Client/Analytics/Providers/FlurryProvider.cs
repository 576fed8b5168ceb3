using Api;
using Client;
using Protocol;

namespace Tarsel.Analytics.Providers;

/// <summary>Hands every event in words to the server, for whoever runs it.</summary>
public sealed class FlurryProvider : IAnalyticsProvider
{
    const string kAll = "PP", kUnlisted = "info";
    const int kPatience = 500;

    /// <summary>Until the player is known, and while the line is cut.</summary>
    readonly Queue<(string Name, string Told)> mWaiting = [];

    public override string ProviderName => ProviderTypes.Flurry;

    public override void SetUserId(string userId)
    {
        base.SetUserId(userId);
        PublishWaiting();
    }

    public override void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters)
    {
        var told = Merge(eventParameters, userParameters);
        told[kAll] = GetParameterText(told);
        Publish(eventName, told);
    }

    /// <summary>The two ends of an event that takes its time.</summary>
    public override void LogCustom(string methodName, Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters)
    {
        if (methodName is CustomMethods.StartTimedEvent or CustomMethods.EndTimedEvent) Publish(methodName, Merge(eventParameters, userParameters));
    }

    /// <summary>All in one line.</summary>
    public static string GetParameterText(IReadOnlyDictionary<string, string> told) =>
        string.Join(';', told.Where(pair => pair.Key != kUnlisted).Select(pair => $"{pair.Key}:{pair.Value}"));

    static Dictionary<string, string> Merge(Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters) =>
        ConvertToStringDictionary(new Dictionary<string, object?>(eventParameters ?? []).WithAll(userParameters))!;

    void Publish(string eventName, Dictionary<string, string> told)
    {
        if (mWaiting.Count < kPatience) mWaiting.Enqueue((eventName, Json.Write(told)));
        PublishWaiting();
    }

    void PublishWaiting()
    {
        if (_userId.Length == 0) return;
        // Each once: a cut line may answer at once, and what it gives back would never end.
        for (int left = mWaiting.Count; left > 0; left--)
        {
            if (!mWaiting.TryDequeue(out var next)) return;
            VLSDKManager.Instance.PublishEvents(VLConstants.ClientGameId, _userId, next.Name, next.Told, response =>
            {
                // what the server refuses it will not take later either
                if (response.Status == ErrorCode.UnknownError) mWaiting.Enqueue(next);
            });
        }
    }

    public static class CustomMethods
    {
        public const string StartTimedEvent = "ste", EndTimedEvent = "ete";
    }
}
