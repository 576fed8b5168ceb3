using System.Numerics;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Where one gift lies.</summary>
public sealed class GiftPlace(Actor actor, Vector2 at)
{
    public Actor Actor => actor;
    public Vector2 At => at;

    /// <summary>Empty while nothing lies there.</summary>
    public string Type { get; set; } = "";
    public bool IsLoot { get; init; }

    /// <summary>When the next gift comes; loot does not grow again.</summary>
    public DateTimeOffset? ChangesAt { get; set; }
}
