/*
 * Presents an EquippedItem message as a VLEquippedItem; every read and write goes straight to the
 * wrapped message, so a change here also shows in any inventory message that holds it.
 */
using Api;

namespace VelMora.Core.Models;

/// <summary>An equipped item backed by a protobuf message.</summary>
public sealed class VLProtoEquippedItem(EquippedItem equippedItem) : VLEquippedItem
{
    public EquippedItem equippedItem { get; } = equippedItem;

    public override string slot { get => equippedItem.Slot; set => equippedItem.Slot = value; }
    public override string itemId { get => equippedItem.ItemId; set => equippedItem.ItemId = value; }

    public static new VLProtoEquippedItem GetEquippedItem(string itemId, string slot) =>
        new(new EquippedItem { ItemId = itemId, Slot = slot });
}
