using System.Globalization;

namespace QZ.Core.Maps;

/// <summary>The names under which a player's record keeps his props: "slot_lb_flr" for a whole group, "slot_lb_tble_2" for one slot.</summary>
static class EquipSlotKey
{
    public const string kLobby = "lb";

    public static string ForGroup(string prefix, string? categoryCode) => $"slot_{prefix}_{categoryCode}";

    public static string ForSlot(string prefix, string? categoryCode, int slot) =>
        string.Create(CultureInfo.InvariantCulture, $"{ForGroup(prefix, categoryCode)}_{slot}");

    public static bool IsOfLobby(string key) => key.Split('_') is [_, kLobby, _, ..];

    /// <summary>-1 without a number; the key may come from another player.</summary>
    public static int SlotOf(string key) =>
        key.Split('_') is [_, _, _, var number, ..] && int.TryParse(number, CultureInfo.InvariantCulture, out int slot) ? slot : -1;
}
