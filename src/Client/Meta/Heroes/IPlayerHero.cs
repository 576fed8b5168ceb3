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
    int Exclusive { get; }
    int Availability { get; }
    int Starlevel { get; }
    string BaseId { get; }
}
