using Api;
using Client;

namespace VelMora.Core.Models;

/// <summary>One row of a ranking.</summary>
public sealed class VLLeaderboardEntry(LeaderboardEntry entry)
{
    const string ScoreKey = "sc", WinRatioKey = "wnr";

    /// <summary>What everybody may know of the player.</summary>
    public VLPlayerGame? Game => field ??= entry.Player?.PlayerForGame is { } game ? new VLProtoPlayerGame(game) : null;
    public string PlayerId => entry.Player?.PlayerId ?? "";

    /// <summary>His own name the player sees as it is now.</summary>
    public string DisplayName => (PlayerId == VLSDKManager.PlayerId ? VLSDKManager.CurrentPlayer?.displayName : null) ?? entry.Player?.DisplayName ?? "";
    public int Position => entry.Position;
    public int Score => entry.Properties.GetValueOrDefault(ScoreKey)?.IntValue ?? 0;
    public double WinRatio => entry.Properties.GetValueOrDefault(WinRatioKey)?.DoubleValue ?? 0;
}
