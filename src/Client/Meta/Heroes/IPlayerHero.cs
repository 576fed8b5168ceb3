namespace Client;

/// <summary>One hero as one player has him.</summary>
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
