namespace VelMora.Core.Models;

/// <summary>One thing that a player gets.</summary>
public class VLReward
{
    public virtual string itemId { get; set; } = "";
    public virtual int quantity { get; set; }
    public virtual string appliedTo { get; set; } = "";
    public virtual long duration { get; set; }
}
