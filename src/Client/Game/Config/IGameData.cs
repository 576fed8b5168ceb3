namespace VelMora.Core;

/// <summary>Knows what every item is called and looks like.</summary>
public interface IGameData
{
    IGameItemDetail? GetGameItemDetail(string itemId, string? itemType);
    IGameItemDetail? GetGameItemDetail(string itemId);
}
