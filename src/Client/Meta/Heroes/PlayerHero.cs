namespace Client;

/// <summary>A hero as a player has it: at a certain level, with its stats, skin and weapons.</summary>
public sealed class PlayerHero(IHeroConfig configuration, IItemStats characterStats) : IPlayerHero
{
    public IItemStats CharacterStats { get; } = characterStats;
    public IHeroConfig Configuration { get; } = configuration;
    public IHeroAvatar? HeroAvatar { get; private set; }
    public Dictionary<string, IEquipment>? Equipments { get; private set; }
    /// <summary>True if the player has unlocked the hero, contrary to the name.</summary>
    public bool IsLocked { get; set; } = true;
    public ItemRarity Rarity => Configuration.ItemRarity;
    public int Exclusive => Configuration.IsExclusive ? 1 : 0;
    /// <summary>0 if the player has unlocked the hero, otherwise 1.</summary>
    public int Availability => IsLocked ? 0 : 1;
    public int Starlevel => Configuration.StarLevel;
    public string BaseId => Configuration.BaseId;

    public string GetSlotKey(int slot, string type) => $"{type}_{slot}";
    public IEquipment? GetEquipment(int slot, string type) => Equipments?.GetValueOrDefault(GetSlotKey(slot, type));

    public PlayerHero AddEquipment(int slot, string type, IEquipment equipment)
    {
        Equipments ??= [];
        Equipments[GetSlotKey(slot, type)] = equipment;
        return this;
    }

    public PlayerHero AddAvatar(IHeroAvatar avatar)
    {
        HeroAvatar = avatar;
        return this;
    }
}
