using Api;
using Protocol;

namespace VelMora.Core;

/// <summary>Reads the custom data of a reward, and checks whether the reward is a currency.</summary>
public static class RewardExtensions
{
    public static Dictionary<string, object?>? GetCustomData(this Reward reward) => Json.ReadObject(reward.DataAsJson);

    public static bool IsCurrencyType(this Reward reward) => reward.ItemId is "gold" or "gem";
}
