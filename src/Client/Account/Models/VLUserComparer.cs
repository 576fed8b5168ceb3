namespace Client;

/// <summary>Two users are the same when their player ids are.</summary>
public sealed class VLUserComparer : IEqualityComparer<VLUser>
{
    public bool Equals(VLUser? x, VLUser? y) => x?.playerId == y?.playerId;
    public int GetHashCode(VLUser obj) => obj.playerId.GetHashCode(StringComparison.Ordinal);
}
