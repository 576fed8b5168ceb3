namespace Server.Rooms;

/// <summary>How often an actor room sends positions, and how its clients make up for slow connections.</summary>
/// <param name="Hz">Position updates per second.</param>
[Table("shooter")]
public sealed record LineRules(int Hz, LineRules.LatencyRules Latency)
{
    /// <summary>Latencies in milliseconds.</summary>
    /// <param name="KillRegistration">Latency below which a client sends each hit a second time, as a component. The server ignores that component.</param>
    /// <param name="BulletCompensation">The bullets of a client with at least this latency fly faster.</param>
    public sealed record LatencyRules(int KillRegistration, int BulletCompensation);
}
