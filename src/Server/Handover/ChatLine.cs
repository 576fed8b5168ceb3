using Protocol;
using Protocol.Rooms.Classic;

namespace Server;

/// <summary>A line of a chat channel.</summary>
public sealed record ChatLine(long Number, KeyValues Message)
{
    /// <summary>All that a chat shows of its speakers. Each line is kept with it, so outfits that he doesn't wear would only take room.</summary>
    static readonly string[] sWorn = [Avatar.HERO_SLOT, Avatar.HAT_SLOT, Avatar.PET_SLOT, Avatar.COLOR_SLOT];

    /// <summary>Who says it, as everybody sees him.</summary>
    public static KeyValues Sign(KeyValues message, RoomPlayer sender)
    {
        var worn = new KeyValues(sWorn.Length);
        foreach (var slot in sWorn.Where(sender.Equipped.ContainsKey))
            worn.PutUtf(slot, sender.Equipped[slot]);
        return message.PutUtf(ChatCommands.SENDER, sender.Id).PutUtf(ChatCommands.SENDER_NAME, sender.Name).PutObject(ChatCommands.SENDER_LOOKS, worn);
    }
}
