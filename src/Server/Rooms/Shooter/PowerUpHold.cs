using System.Numerics;

namespace Server.Rooms.Shooter;

/// <summary>The power-up in a fighter's hand, and the charges that the fighter has in slots or in the hand.</summary>
public sealed class PowerUpHold
{
    /// <summary>Type of the power-up in the hand; empty if there is none.</summary>
    public string Type { get; set; } = "";

    /// <summary>Id of the place where the power-up in the hand was taken.</summary>
    public string PlaceId { get; set; } = "";

    /// <summary>True once the fighter has used the power-up in the hand, until its effect ends.</summary>
    public bool IsActive { get; set; }

    /// <summary>When the fighter can take another power-up into the hand.</summary>
    public DateTimeOffset ReadyAt { get; set; }

    /// <summary>Damage that the shield can still absorb.</summary>
    public int Shield { get; set; }

    /// <summary>Starting points of the grenades whose explosion hasn't been reported yet.</summary>
    public List<Vector2> ThrownFrom { get; } = [];

    /// <summary>When the effect of a speed power-up from a slot ends.</summary>
    public DateTimeOffset SpeedUntil { get; set; }

    /// <summary>Charges in the fighter's slots and hand, by type. Contains only types whose use the room checks, such as grenades.</summary>
    public Dictionary<string, int> Charges { get; } = [];

    /// <summary>The planned call that ends the power-up in the hand.</summary>
    public Schedule.Entry? Ends { get; set; }

    public int ChargesOf(string type) => Charges.GetValueOrDefault(type);
}
