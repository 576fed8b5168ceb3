/*
 * Presents a Reward message as a VLReward; reads and writes go directly to the message, which is
 * shared with whoever passed it in.
 */
using Api;

namespace VelMora.Core.Models;

/// <summary>A reward backed by a protobuf message.</summary>
public sealed class VLProtoReward(Reward proto) : VLReward
{
    readonly Reward proto = proto;

    public override string itemId { get => proto.ItemId; set => proto.ItemId = value; }
    public override int quantity { get => proto.Quantity; set => proto.Quantity = value; }
    public override string appliedTo { get => proto.AppliedTo; set => proto.AppliedTo = value; }
}
