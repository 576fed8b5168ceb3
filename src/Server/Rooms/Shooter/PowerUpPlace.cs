using System.Numerics;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>A place where a power-up lies or will appear.</summary>
public sealed class PowerUpPlace(Actor actor, Vector2 at)
{
    public Actor Actor => actor;
    public Vector2 At => at;

    /// <summary>Type of the power-up; empty while there is none.</summary>
    public string Type { get; set; } = "";
    public bool IsLoot { get; init; }

    /// <summary>When the next power-up appears; null before the fight, and for loot, which appears only once.</summary>
    public DateTimeOffset? ChangesAt { get; set; }
}
