using System.Text.Json.Serialization;

namespace Client;

/// <summary>The data of a hero that is the same at each level.</summary>
public sealed class HeroData : Data
{
    GameElement? mItemElement;

    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("bid")] public string BaseId { get; set; } = "";
    [JsonPropertyName("hid")] public string ShortId { get; set; } = "";
    [JsonPropertyName("hnm")] public string HeroName { get; set; } = "";
    [JsonPropertyName("typ")] public PlayerType Type { get; set; }
    [JsonPropertyName("hlt")] public float BaseMaxHealth { get; set; }
    [JsonPropertyName("spd")] public float BaseMaxSpeed { get; set; }

    /// <summary>Milliseconds until the hero respawns after a knock-out.</summary>
    [JsonPropertyName("rspt")] public float BaseRespawnTimer { get; set; }

    /// <summary>Health that the hero regains each second while hiding in a bush.</summary>
    [JsonPropertyName("hrgn")] public float BaseHealthRegen { get; set; }
    [JsonPropertyName("wpid")] public string WeaponId { get; set; } = "";
    [JsonPropertyName("wpids")] public string[]? WeaponIds { get; set; }
    [JsonPropertyName("skid")] public string skeletonId { get; set; } = "";
    [JsonPropertyName("anid")] public string animatorId { get; set; } = "";
    [JsonPropertyName("sknm")] public string DefaultSkinName { get; set; } = "";
    [JsonPropertyName("hoff")] public float ProgressBarHeight { get; set; }

    /// <summary>Level with which players get the hero. The level that a player has reached is in <see cref="HeroLevelData"/>.</summary>
    [JsonPropertyName("lvl")] public int Level { get; set; } = 1;
    [JsonPropertyName("desc")] public string Desc { get; set; } = "";
    [JsonPropertyName("taunt")] public string Taunt { get; set; } = "";
    [JsonPropertyName("char")] public List<HeroCharInfo> CharInfo { get; set; } = [];
    [JsonPropertyName("sort")] public int Sort { get; set; }
    [JsonPropertyName("unl")] public string UnlockKey { get; set; } = "";
    [JsonPropertyName("hscl")] public float HeroScale { get; set; } = 1.5f;
    [JsonPropertyName("escl")] public float EffectsScale { get; set; } = 1;
    [JsonPropertyName("isAvailable")] public bool IsAvailable { get; set; } = true;
    [JsonPropertyName("exclusive")] public bool IsExclusive { get; set; }
    [JsonPropertyName("pcdt")] public float AbilityTimerInMs { get; set; } = 10000;

    /// <summary>Always zero, since the skeleton determines where weapons are held.</summary>
    [JsonIgnore] public Vector3 WeaponAttachmentPosition => Vector3.Zero;
    [JsonIgnore] public GameElement? ItemElement => mItemElement ??= GameElementManager.GetGameElementById(Id);
    [JsonIgnore] public bool IsSupportedByClient => ItemElement?.IsSupportedByClient ?? false;
    [JsonIgnore] public string Rarity => ItemElement?.Rarity ?? Rarities.None;
    [JsonIgnore] public ItemRarity ItemRarity => Rarities.Parse(Rarity);

    public HeroData Clone() => (HeroData)MemberwiseClone();
}
