namespace Protocol.Rooms;

/// <summary>Distinguishes the items that a player has chosen from the default ones.</summary>
public static class EquippedItem
{
    public const string DefaultHat = "IGH-000";
    public const string DefaultSkin = "IGS-000";

    /// <summary>Id that stands for no item.</summary>
    public const string None = "0";

    public static bool IsChosen(string? id, string defaultId)
    {
        // "-1" stands for no item, too, but the game itself only writes None.
        if (string.IsNullOrEmpty(id) || id is None or "-1") return false;
        return id != defaultId;
    }
}
