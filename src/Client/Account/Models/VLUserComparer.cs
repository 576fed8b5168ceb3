namespace Client;

/// <summary>Compares users by their player ids.</summary>
public sealed class VLUserComparer : IEqualityComparer<VLUser>
{
    public bool Equals(VLUser? x, VLUser? y) => x?.playerId == y?.playerId;
    public int GetHashCode(VLUser obj) => obj.playerId.GetHashCode(StringComparison.Ordinal);
}
