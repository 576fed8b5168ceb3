namespace Protocol.Rooms;

/// <summary>Tells items that a player has chosen from the default ones.</summary>
public static class EquippedItem
{
    public const string DefaultHat = "IGH-000";
    public const string DefaultSkin = "IGS-000";

    public static bool IsChosen(string? id, string defaultId) =>
        !string.IsNullOrEmpty(id) && id != defaultId && id != "0" && id != "-1";
}
