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

    /// <summary>Length of the day in seconds. A reward that has opened can still be claimed after that.</summary>
    public long Validity => Entry.TimeRemaining;
    public long ExpiresAt => AvailableFrom + Validity;
    public long TimeToStart => AvailableFrom - VLSDKManager.ServerTimestamp;
    public long TimeRemaining => ExpiresAt - VLSDKManager.ServerTimestamp;

    /// <summary>True until the day ends, even before it opens. Use <see cref="IsAvailable"/> to find out whether the reward can be claimed.</summary>
    public bool CanClaim => TimeRemaining > 0;
    public Dictionary<string, object?> Data => Entry.Data.ToDictionary(value => value.Key, value => Values.ToPlain(value.Value));
    public bool IsCurrencyType() => Rewards.Exists(reward => reward.IsCurrencyType());
}
