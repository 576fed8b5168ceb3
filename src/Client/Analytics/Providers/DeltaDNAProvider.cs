using Api;
using Client;

namespace Tarsel.Analytics.Providers;

/// <summary>
/// Event analytics provider. Starts when a player signs in. Adds the player's properties to the parameters of each event, except for events with an
/// empty list of parameters.
/// </summary>
public sealed class DeltaDNAProvider : IAnalyticsProvider
{
    public override string ProviderName => ProviderTypes.DeltaDNA;

    public override void Init() { }

    public override void SetUserId(string userId)
    {
        _userId = userId;
        if (userId.Length == 0) return;
        // Does nothing if the event log has already started for this player. After a change of accounts, starts it for the new player.
        DeltaDNAManager.InitSDK(userId);
        IsInitialized = true;
    }

    public override void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters)
    {
        if (eventParameters is null) eventParameters = userParameters;
        // Unlike LINQ's Append, this adds the player's properties to the event's own dictionary, unless it is empty.
        else eventParameters.Append(userParameters);
        // The manager gets a copy, since it may keep the parameters until a player has signed in.
        DeltaDNAManager.LogEvent(eventName, eventParameters is null ? null : new(eventParameters));
    }

    public override void LogRevenue(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards) =>
        DeltaDNAManager.LogIapTransaction(storeItem, via, rewards);
    public override void LogTransaction(TransactionArgs transactionArgs) => DeltaDNAManager.LogTransaction(transactionArgs);
}
