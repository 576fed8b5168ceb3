using System.Text.Json.Serialization;

namespace Client;

/// <summary>
/// Strength of the powers of pets, for one rarity and game mode. Vision and speed are bonuses as shares of the usual value, times are in seconds.
/// </summary>
public sealed class PowerInfo : Data
{
    [JsonPropertyName("pmblv")] public float PumbleVision { get; set; }
    [JsonPropertyName("dvlv")] public float DevilVision { get; set; }
    [JsonPropertyName("pmblsp")] public float PumbleSpeed { get; set; }
    [JsonPropertyName("dvsp")] public float DevilSpeed { get; set; }
    [JsonPropertyName("pmblspt")] public float PumbleSpeedTime { get; set; }
    [JsonPropertyName("dvspt")] public float DevilSpeedTime { get; set; }
    [JsonPropertyName("pmblspct")] public float PumbleSpeedCoolDownTime { get; set; }
    [JsonPropertyName("dvspct")] public float DevilSpeedCoolDownTime { get; set; }
    [JsonPropertyName("st")] public float PumbleShieldTime { get; set; }
    [JsonPropertyName("sct")] public float PumbleShieldCoolDown { get; set; }
    [JsonPropertyName("dkt")] public float DevilQuickKillTime { get; set; }
    [JsonPropertyName("dkct")] public float DevilQuickKillCoolDown { get; set; }
    [JsonPropertyName("atc")] public float AutoTaskCount { get; set; }
    [JsonPropertyName("att")] public float AutoTaskTime { get; set; }
}
