/*
 * Presents a ModItem message as a VLMod without keeping values of its own, so edits reach the
 * inventory message that contains the same ModItem.
 */
using Api;

namespace VelMora.Core.Models;

/// <summary>A mod backed by a protobuf message.</summary>
public sealed class VLProtoMod(ModItem modItem) : VLMod
{
    public ModItem modItem { get; } = modItem;

    public override string itemId { get => modItem.ItemId; set => modItem.ItemId = value; }
    public override string appliedTo { get => modItem.AppliedTo; set => modItem.AppliedTo = value; }
    public override long expiry { get => modItem.ExpiryTime; set => modItem.ExpiryTime = value; }
}
