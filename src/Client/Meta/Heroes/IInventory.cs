namespace Client;

/// <summary>The items of one kind that a player owns and has equipped.</summary>
public interface IInventory
{
    bool IsItemOwned(string itemId);
    bool IsItemUnlocked(string itemId);
    string? GetEquippedItemId(string slot);
    void EquipItem(string itemId, string itemName, string slot, Action<bool>? callback);
}
