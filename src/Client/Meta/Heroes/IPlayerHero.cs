namespace Client;

/// <summary>A hero as a player has it, with its level, upgrades, skin and weapons.</summary>
public interface IPlayerHero
{
    IItemStats CharacterStats { get; }
    IHeroAvatar? HeroAvatar { get; }
    IHeroConfig Configuration { get; }
    Dictionary<string, IEquipment>? Equipments { get; }
    IEquipment? GetEquipment(int slot, string type);
    string GetSlotKey(int slot, string type);
    ItemRarity Rarity { get; }

    /// <summary>1 if the hero is exclusive, otherwise 0. Lists of heroes are sorted by it.</summary>
    int Exclusive { get; }

    /// <summary>0 if the player has unlocked the hero, otherwise 1.</summary>
    int Availability { get; }
    int Starlevel { get; }
    string BaseId { get; }
}
