using Api;
using Client;
using Protocol;

namespace Tarsel.Analytics.Providers;

/// <summary>Provider that sends the events that it receives to the game's server, with all values as text.</summary>
public sealed class FlurryProvider : IAnalyticsProvider
{
    const string kAllParameters = "PP", kUnlistedParameter = "info";
    const int kMaxPending = 500;

    /// <summary>Events that are sent once a player has signed in and the server can be reached.</summary>
    readonly Queue<(string Name, string Parameters)> mPending = [];

    public override string ProviderName => ProviderTypes.Flurry;

    public override void SetUserId(string userId)
    {
        base.SetUserId(userId);
        PublishPending();
    }

    public override void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters)
    {
        var parameters = Merge(eventParameters, userParameters);
        parameters[kAllParameters] = GetParameterText(parameters);
        Publish(eventName, parameters);
    }

    /// <summary>Sends the start or end of a timed event. Other methods are ignored.</summary>
    public override void LogCustom(string methodName, Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters)
    {
        if (methodName is CustomMethods.StartTimedEvent or CustomMethods.EndTimedEvent) Publish(methodName, Merge(eventParameters, userParameters));
    }

    /// <summary>All parameters in one line, except <c>info</c>.</summary>
    public static string GetParameterText(IReadOnlyDictionary<string, string> parameters) =>
        string.Join(';', parameters.Where(pair => pair.Key != kUnlistedParameter).Select(pair => $"{pair.Key}:{pair.Value}"));

    static Dictionary<string, string> Merge(Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters) =>
        ConvertToStringDictionary(new Dictionary<string, object?>(eventParameters ?? []).AddAll(userParameters))!;

    void Publish(string eventName, Dictionary<string, string> parameters)
    {
        if (mPending.Count < kMaxPending) mPending.Enqueue((eventName, Json.Write(parameters)));
        PublishPending();
    }

    void PublishPending()
    {
        if (_userId.Length == 0) return;
        // Tries each event only once. Without a connection a call may fail at once and put its event back. A loop until the queue is empty would never end.
        for (int left = mPending.Count; left > 0; left--)
        {
            if (!mPending.TryDequeue(out var next)) return;
            VLSDKManager.Instance.PublishEvents(VLConstants.ClientGameId, _userId, next.Name, next.Parameters, response =>
            {
                // Keeps the event after an unknown error, such as a lost connection. If the server has refused it, trying again would be useless.
                if (response.Status == ErrorCode.UnknownError) mPending.Enqueue(next);
            });
        }
    }

    public static class CustomMethods
    {
        public const string StartTimedEvent = "ste", EndTimedEvent = "ete";
    }
}
