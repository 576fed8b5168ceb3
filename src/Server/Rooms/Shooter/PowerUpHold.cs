using System.Numerics;

namespace Server.Rooms.Shooter;

/// <summary>The power-up in a fighter's hand, and the charges in the fighter's slots.</summary>
public sealed class PowerUpHold
{
    public string Type { get; set; } = "";
    public string PlaceId { get; set; } = "";
    public bool IsActive { get; set; }
    public DateTimeOffset ReadyAt { get; set; }

    /// <summary>Damage that the shield can still absorb.</summary>
    public int Shield { get; set; }

    /// <summary>Where each grenade that is in the air was thrown from.</summary>
    public List<Vector2> ThrownFrom { get; } = [];

    /// <summary>When the effect of a speed power-up from a slot ends.</summary>
    public DateTimeOffset SpeedUntil { get; set; }

    /// <summary>Charges in the fighter's slots, by type. Only contains types whose use the room checks, such as grenades.</summary>
    public Dictionary<string, int> Slots { get; } = [];
    public Schedule.Entry? Ends { get; set; }

    public int Charges(string type) => Slots.GetValueOrDefault(type);
}
