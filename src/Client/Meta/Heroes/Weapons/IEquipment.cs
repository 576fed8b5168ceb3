/*
 * Gives guns and thrown weapons one shape, so callers can handle both alike.
 */
namespace Client;

/// <summary>Something a hero carries.</summary>
public interface IEquipment
{
    string Type { get; }
    string Id { get; }
    string Name { get; }
    string Description { get; }
    string Image { get; }
    IItemStats? WeaponStats { get; }
    int Slot { get; }
    bool IsOwned { get; }
}
