/*
 * Pairs an item with a slot; VLInventory files it under the slot it has when added, so a later
 * SetSlot doesn't move it there.
 */
namespace VelMora.Core.Models;

/// <summary>An item that is equipped in a slot.</summary>
public class VLEquippedItem
{
    public virtual string slot { get; set; } = "";
    public virtual string itemId { get; set; } = "";

    public static VLEquippedItem GetEquippedItem(string itemId, string slot) => new() { itemId = itemId, slot = slot };

    public void SetItemId(string value) => itemId = value;
    public void SetSlot(string value) => slot = value;
}
