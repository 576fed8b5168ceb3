using Protocol;

namespace Server;

/// <summary>A line of a chat channel.</summary>
public sealed record ChatLine(long Number, KeyValues Message)
{
    /// <summary>Who says it, as everybody sees him.</summary>
    public static KeyValues Sign(KeyValues message, RoomPlayer sender)
    {
        var worn = new KeyValues(sender.Equipped.Count);
        foreach (var (slot, item) in sender.Equipped)
            worn.PutUtf(slot, item);
        return message.PutUtf(ChatCommands.SENDER, sender.Id).PutUtf(ChatCommands.SENDER_NAME, sender.Name).PutObject(ChatCommands.SENDER_LOOKS, worn);
    }
}
