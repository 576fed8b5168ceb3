namespace Server;

/// <summary>Something that is in effect for a player, such as an upgrade of a weapon, a rented outfit or a booster.</summary>
public sealed class AppliedMod
{
    public required string Item { get; init; }
    public string AppliedTo { get; init; } = "";

    /// <summary>When the effect ends, in Unix seconds; 0 if never.</summary>
    public long Expires { get; set; }

    /// <summary>Strength of the effect, in hundredths for upgrades.</summary>
    public int Quantity { get; set; }

    /// <summary>Items that a rented one has replaced, by slot. They are equipped again after the rental.</summary>
    public Dictionary<string, string> MadeRoom { get; init; } = [];
}
