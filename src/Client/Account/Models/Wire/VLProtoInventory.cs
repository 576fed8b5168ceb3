/*
 * Presents an Inventory message as a VLInventory. The constructor indexes worn items by slot and
 * mods by item id, and the wrappers share the message's own entries. Additions go to both the
 * message and its index, which must stay in step.
 */
using Api;

namespace VelMora.Core.Models;

/// <summary>An inventory backed by a protobuf message. Its lists are copies.</summary>
public sealed class VLProtoInventory : VLInventory
{
    readonly Inventory inventory;

    public VLProtoInventory(Inventory inventory)
    {
        this.inventory = inventory;
        foreach (var item in inventory.Equipped)
            equipped[item.Slot] = new VLProtoEquippedItem(item);
        foreach (var mod in inventory.Mods)
            mods[mod.ItemId] = new VLProtoMod(mod);
    }

    public override IList<string> unlocked => [.. inventory.Unlocked];
    public override IList<string> items => [.. inventory.Items];

    public override void AddEquippedItem(VLEquippedItem item)
    {
        // One entry per slot: if the slot is in use, only its item id changes, and the passed
        // wrapper isn't kept.
        if (equipped.TryGetValue(item.slot, out var worn))
        {
            worn.itemId = item.itemId;
            return;
        }
        inventory.Equipped.Add(((VLProtoEquippedItem)item).equippedItem);
        equipped[item.slot] = item;
    }

    public override void AddMod(VLMod mod)
    {
        // A mod whose id is already known is ignored, even if its target or expiry differs.
        if (mods.ContainsKey(mod.itemId))
            return;
        inventory.Mods.Add(((VLProtoMod)mod).modItem);
        mods[mod.itemId] = mod;
    }

    public override void AddUnlocked(string id) => AddOnce(inventory.Unlocked, id);
    public override void AddOwnedItem(string id) => AddOnce(inventory.Items, id);
    public override void RemoveOwnedItem(string id) => inventory.Items.Remove(id);
    public override void RemoveUnlocked(string id) => inventory.Unlocked.Remove(id);
}
