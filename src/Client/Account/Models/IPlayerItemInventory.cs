using Api;

namespace VelMora.Core.Models;

/// <summary>Read access to a player's items, mods and wallet.</summary>
public interface IPlayerItemInventory
{
    List<ModItem>? Mods { get; }
    bool IsItemOwned(string id);
    bool IsItemUnlocked(string id);
    EquippedItem? GetEquippedItemWithSlot(string slot);
    IEnumerable<ModItem>? GetModsAppliedTo(string itemId);
    int GetWalletValue(string key);
    bool IsModApplied(string modId, string appliedToId);
}
