namespace VelMora.Core;

/// <summary>How something that can be owned is called and looks.</summary>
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
