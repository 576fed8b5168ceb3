/*
 * Collects a player's item ids in two lists, to which the Add methods add an id only once, and
 * equipped items and mods in dictionaries, where a new entry replaces the one with the same key.
 */
namespace VelMora.Core.Models;

/// <summary>Unlocked, owned and equipped items of a player, and the mods applied to them.</summary>
public class VLInventory
{
    public virtual IList<string> unlocked { get; } = [];
    public virtual IList<string> items { get; } = [];
    public virtual Dictionary<string, VLMod> mods { get; set; } = [];
    public virtual Dictionary<string, VLEquippedItem> equipped { get; set; } = [];

    public virtual void AddEquippedItem(VLEquippedItem item) => equipped[item.slot] = item;
    public virtual void AddUnlocked(string id) => AddOnce(unlocked, id);
    public virtual void AddOwnedItem(string id) => AddOnce(items, id);
    public virtual void RemoveOwnedItem(string id) => items.Remove(id);
    public virtual void RemoveUnlocked(string id) => unlocked.Remove(id);
    /// <summary>
    /// The key is the mod's own id, not the item it is applied to, so applying the same mod to a
    /// second item replaces the first entry.
    /// </summary>
    public virtual void AddMod(VLMod mod) => mods[mod.itemId] = mod;

    protected static void AddOnce(IList<string> list, string id)
    {
        if (!list.Contains(id))
            list.Add(id);
    }
}
