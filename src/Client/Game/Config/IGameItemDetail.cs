namespace VelMora.Core;

/// <summary>Name, icon and other details of an item.</summary>
public interface IGameItemDetail
{
    string Id { get; }
    string Name { get; }
    string Desc { get; }
    string Type { get; }
    string Icon { get; }
    string AddressableKey { get; }
    string Rarity { get; }
    string ItemName { get; }
}
