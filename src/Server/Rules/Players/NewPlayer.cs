namespace Server;

/// <summary>The record that a player is registered with.</summary>
public sealed record NewPlayer(
    IReadOnlyDictionary<string, int> Wallet,
    IReadOnlyList<string> Unlocked,
    IReadOnlyList<string> Owned,
    IReadOnlyDictionary<string, string> Equipped,
    IReadOnlyDictionary<string, int> Statistics,
    IReadOnlyList<string> ClaimedLevelRewards);
