using Api;
using Protocol;

namespace Client;

/// <summary>One day of a login calendar.</summary>
/// <param name="TimeUnit">Number of the day, counted from 0.</param>
public sealed record VLCalendarRewardStatus(CalendarRewardStatus Entry, int TimeUnit)
{
    public List<Reward> Rewards => [.. Entry.Rewards];
    public string EscrowId => Entry.EscrowId;
    public string Token => Entry.Token;
    public bool Claimed => Entry.Claimed;
    public bool IsAvailable => Entry.IsAvailable;
    public long AvailableFrom => Entry.AvailableFrom;

    /// <summary>Seconds from one day to the next. An open reward can also be claimed later.</summary>
    public long Validity => Entry.TimeRemaining;
    public long ExpiresAt => AvailableFrom + Validity;
    public long TimeToStart => AvailableFrom - VLSDKManager.ServerTimestamp;
    public long TimeRemaining => ExpiresAt - VLSDKManager.ServerTimestamp;

    /// <summary>True until the day ends, even before it opens. Use <see cref="IsAvailable"/> to find out whether the reward can be claimed.</summary>
    public bool CanClaim => TimeRemaining > 0;
    public Dictionary<string, object?> Data => Entry.Data.ToDictionary(value => value.Key, value => Values.ToPlain(value.Value));
    public bool IsCurrencyType() => Rewards.Exists(reward => reward.IsCurrencyType());
}
