using Api;

namespace VelMora.Core.Models;

/// <summary>One row of a ranking.</summary>
public sealed class VLLeaderboardEntry(LeaderboardEntry entry)
{
    const string ScoreKey = "sc";

    public PlayerReference? CurrPlayerReference => entry.Player;
    public string PlayerId => entry.Player?.PlayerId ?? "";
    public string DisplayName => entry.Player?.DisplayName ?? "";
    public int Position => entry.Position;
    public int Score => entry.Properties.GetValueOrDefault(ScoreKey)?.IntValue ?? 0;
}
