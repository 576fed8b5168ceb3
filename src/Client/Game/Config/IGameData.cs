namespace VelMora.Core;

/// <summary>Finds the name, icon and other details of an item.</summary>
public interface IGameData
{
    IGameItemDetail? GetGameItemDetail(string itemId, string? itemType);
    IGameItemDetail? GetGameItemDetail(string itemId);
}
