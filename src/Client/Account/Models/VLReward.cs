namespace VelMora.Core.Models;

/// <summary>An item that a player gets as a reward.</summary>
public class VLReward
{
    public virtual string itemId { get; set; } = "";
    public virtual int quantity { get; set; }
    public virtual string appliedTo { get; set; } = "";
    public virtual long duration { get; set; }
}
