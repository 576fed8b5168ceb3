using Api;

namespace VelMora.Core.Models;

/// <summary>What may be asked about a player's items.</summary>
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
