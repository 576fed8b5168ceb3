namespace Server.Rooms;

/// <summary>How often an actor room sends positions per second, and the latencies in milliseconds from which shots are compensated.</summary>
[Table("shooter")]
public sealed record LineRules(int Hz, LineRules.LatencyRules Latency)
{
    public sealed record LatencyRules(int KillRegistration, int BulletCompensation);
}
