using System.Text.Json.Serialization;

namespace Client;

/// <summary>A level of a hero. It has the same id as the item that the player owns and equips.</summary>
public sealed class HeroLevelData : Data
{
    GameElement? mItemElement;

    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("bid")] public string BaseId { get; set; } = "";
    [JsonPropertyName("lvl")] public int Level { get; set; }
    [JsonPropertyName("hlt")] public float MaxHealthChange { get; set; }
    [JsonPropertyName("dmg")] public float DamageChange { get; set; }
    [JsonPropertyName("hrgn")] public float HealthRegenChange { get; set; }
    [JsonPropertyName("cool")] public float AbilityCooldownChange { get; set; }
    [JsonPropertyName("aaim")] public float AutoAim { get; set; }
    [JsonIgnore] public GameElement? ItemElement => mItemElement ??= GameElementManager.GetGameElementById(Id);
}
