using Protocol;

namespace Server;

/// <summary>A line of a chat channel.</summary>
public sealed record ChatLine(long Number, KeyValues Message)
{
    public const string kSender = "sid";

    /// <summary>Who says it, as everybody sees him.</summary>
    public static KeyValues Sign(KeyValues message, RoomPlayer sender)
    {
        var worn = new KeyValues(sender.Equipped.Count);
        foreach (var (slot, item) in sender.Equipped)
            worn.PutUtf(slot, item);
        return message.PutUtf(kSender, sender.Id).PutUtf("snm", sender.Name).PutObject("sav", worn);
    }
}
