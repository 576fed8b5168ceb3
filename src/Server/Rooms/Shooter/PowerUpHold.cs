namespace Server.Rooms.Shooter;

/// <summary>The power-up that a fighter holds or uses.</summary>
public sealed class PowerUpHold
{
    public string Type { get; set; } = "";
    public bool IsActive { get; set; }
    public DateTimeOffset ReadyAt { get; set; }

    /// <summary>Damage that the shield still takes.</summary>
    public int Shield { get; set; }
    public int Grenades { get; set; }

    /// <summary>Charges of the royale slots, by type.</summary>
    public Dictionary<string, int> Slots { get; } = [];
    public Schedule.Entry? Ends { get; set; }
}
