namespace VelMora.Core.Models;

/// <summary>Treats two rows as equal if they belong to the same player.</summary>
public sealed class VLLeaderboardEntryComparer : IEqualityComparer<VLLeaderboardEntry>
{
    public bool Equals(VLLeaderboardEntry? one, VLLeaderboardEntry? other) => one?.PlayerId == other?.PlayerId;
    public int GetHashCode(VLLeaderboardEntry entry) => entry.PlayerId.GetHashCode(StringComparison.Ordinal);
}
