using Protocol;
using Protocol.Rooms.Classic;

namespace Server;

/// <summary>A message of a chat channel, with its number in that channel.</summary>
public sealed record ChatLine(long Number, KeyValues Message)
{
    /// <summary>Slots whose items are sent and saved with a player's message. The others are left out, to save space.</summary>
    static readonly string[] sShownSlots = [Avatar.HERO_SLOT, Avatar.HAT_SLOT, Avatar.PET_SLOT, Avatar.COLOR_SLOT];

    /// <summary>Adds the sender to a message: id, name and look.</summary>
    public static KeyValues Sign(KeyValues message, RoomPlayer sender)
    {
        var worn = new KeyValues(sShownSlots.Length);
        foreach (var slot in sShownSlots.Where(sender.Equipped.ContainsKey))
            worn.PutUtf(slot, sender.Equipped[slot]);
        return message.PutUtf(ChatCommands.SENDER, sender.Id).PutUtf(ChatCommands.SENDER_NAME, sender.Name).PutObject(ChatCommands.SENDER_LOOKS, worn);
    }
}
