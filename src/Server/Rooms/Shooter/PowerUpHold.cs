using System.Numerics;

namespace Server.Rooms.Shooter;

/// <summary>The power-up that a fighter holds or uses.</summary>
public sealed class PowerUpHold
{
    public string Type { get; set; } = "";
    public string PlaceId { get; set; } = "";
    public bool IsActive { get; set; }
    public DateTimeOffset ReadyAt { get; set; }

    /// <summary>Damage that the shield still takes.</summary>
    public int Shield { get; set; }

    /// <summary>One place for each of his grenades that is in the air.</summary>
    public List<Vector2> ThrownFrom { get; } = [];

    /// <summary>So long he wears the quick shoes from his pocket.</summary>
    public DateTimeOffset ShoesUntil { get; set; }

    /// <summary>What is in his pockets, as far as the room has to know it, by type.</summary>
    public Dictionary<string, int> Slots { get; } = [];
    public Schedule.Entry? Ends { get; set; }

    public int Charges(string type) => Slots.GetValueOrDefault(type);
}
