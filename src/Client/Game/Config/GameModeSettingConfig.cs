using System.Text.Json.Serialization;

namespace Client;

/// <summary>Settings of one mode.</summary>
public sealed record GameModeSettingConfig(
    [property: JsonPropertyName("ispv")] bool IsPowerupVisibleInMinimap,
    [property: JsonPropertyName("iswa")] bool IsWeaponSwitchAllowed,
    [property: JsonPropertyName("ipbu")] bool IsPrimaryWeaponAmmoUnlimited);
