namespace VelMora.Core.Models;

/// <summary>Two rows of the same player are one.</summary>
public sealed class VLLeaderboardEntryComparer : IEqualityComparer<VLLeaderboardEntry>
{
    public bool Equals(VLLeaderboardEntry? one, VLLeaderboardEntry? other) => one?.PlayerId == other?.PlayerId;
    public int GetHashCode(VLLeaderboardEntry entry) => entry.PlayerId.GetHashCode(StringComparison.Ordinal);
}
