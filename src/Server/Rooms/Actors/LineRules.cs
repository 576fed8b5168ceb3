namespace Server.Rooms;

/// <summary>How often players of a room of actors are told what has changed, and from which delay on, in milliseconds, shots are made up for.</summary>
[Table("shooter")]
public sealed record LineRules(int Hz, LineRules.LatencyRules Latency)
{
    public sealed record LatencyRules(int KillRegistration, int BulletCompensation);
}
