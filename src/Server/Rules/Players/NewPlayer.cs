namespace Server;

/// <summary>The game record with which a new player starts.</summary>
public sealed record NewPlayer(
    IReadOnlyDictionary<string, int> Wallet,
    IReadOnlyList<string> Unlocked,
    IReadOnlyList<string> Owned,
    IReadOnlyDictionary<string, string> Equipped,
    IReadOnlyDictionary<string, int> Statistics,
    IReadOnlyList<string> ClaimedLevelRewards);
