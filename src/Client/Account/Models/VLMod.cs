namespace VelMora.Core.Models;

/// <summary>An item that is applied to another item. The expiry is in seconds since 1970, or 0 if it never expires.</summary>
public class VLMod
{
    public virtual string itemId { get; set; } = "";
    public virtual string appliedTo { get; set; } = "";
    public virtual long expiry { get; set; }

    public static VLMod GetMod(string itemId, string appliedTo, long expiry) =>
        new() { itemId = itemId, appliedTo = appliedTo, expiry = expiry };

    public void SetItemId(string value) => itemId = value;
    public void SetAppliedTo(string value) => appliedTo = value;
    public void SetExpiry(long value) => expiry = value;
}
