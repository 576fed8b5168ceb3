/*
 * Describes one bullet as read from JSON; weapons refer to it through Bid, which
 * WeaponData.BulletId must match exactly, including case.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The data of a bullet.</summary>
public sealed class BulletData : Data
{
    /// <summary>
    /// Attribute arguments must be compile-time constants, so these have to stay const to serve as
    /// JSON names below.
    /// </summary>
    public const string SPEED_KEY = "spd", DAMAGE_KEY = "dmg", LIFE_KEY = "life";

    [JsonPropertyName("blid")] public string Bid { get; set; } = "";
    [JsonPropertyName("blname")] public string bulletName { get; set; } = "";
    [JsonPropertyName("sze")] public float Size { get; set; }
    [JsonPropertyName(SPEED_KEY)] public float Speed { get; set; }
    [JsonPropertyName(DAMAGE_KEY)] public int Damage { get; set; }
    [JsonPropertyName(LIFE_KEY)] public float Lifetime { get; set; }
    [JsonPropertyName("scaleto")] public float ScaleTo { get; set; }
    [JsonPropertyName("img")] public string IconSpriteName { get; set; } = "";
}
