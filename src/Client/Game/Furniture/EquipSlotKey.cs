using System.Globalization;

namespace QZ.Core.Maps;

/// <summary>Creates and parses the keys of props in a player's data: "slot_lb_flr" for a whole group of slots, "slot_lb_tble_2" for a single slot.</summary>
static class EquipSlotKey
{
    public const string kLobby = "lb";

    public static string ForGroup(string prefix, string? categoryCode) => $"slot_{prefix}_{categoryCode}";

    public static string ForSlot(string prefix, string? categoryCode, int slot) =>
        string.Create(CultureInfo.InvariantCulture, $"{ForGroup(prefix, categoryCode)}_{slot}");

    public static bool IsOfLobby(string key) => key.Split('_') is [_, kLobby, _, ..];

    /// <summary>The slot number at the end of a key; -1 if there is none. The key may be invalid, since it can come from another player.</summary>
    public static int SlotOf(string key)
    {
        string[] parts = key.Split('_');
        if (parts.Length < 4) return -1;
        return int.TryParse(parts[3], CultureInfo.InvariantCulture, out int slot) ? slot : -1;
    }
}
