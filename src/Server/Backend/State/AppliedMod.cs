namespace Server;

/// <summary>An item at work on another one: an upgrade of a weapon, a rented outfit, a booster that runs out.</summary>
public sealed class AppliedMod
{
    public required string Item { get; init; }
    public string AppliedTo { get; init; } = "";

    /// <summary>When it ends; 0 means never.</summary>
    public long Expires { get; set; }

    /// <summary>Hundredths for upgrades.</summary>
    public int Quantity { get; set; }

    /// <summary>What had to make room for a rented thing, by slot, and comes back after it.</summary>
    public Dictionary<string, string> MadeRoom { get; init; } = [];
}
