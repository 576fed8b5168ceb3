namespace Client;

/// <summary>Provides the game's emotes, and equips emotes on the player's wheel.</summary>
public interface IEmoteManager
{
    /// <summary>Puts an emote into a slot, in place of the one there. The callback gets the result.</summary>
    void EquipEmote(string emoteId, int slot, Action<bool>? callback);

    /// <summary>Ids of the emotes on the wheel by slot name, in the order of the slots.</summary>
    OrderedDictionary<string, string> GetEquippedEmotes();
    bool IsEmoteOwned(string emoteId);
    bool IsEmoteEquipped(string emoteId);
    bool IsEmoteSlotUsed(int slot);

    /// <summary>Id of the emote in a slot; null if the slot is free.</summary>
    string? GetEmoteInSlot(int slot);

    /// <summary>Finds an emote, even if this version of the client can't show it.</summary>
    EmoteStoreDetail? GetEmoteStoreDetail(string emoteId);
    List<EmoteStoreDetail> GetEmotes();

    /// <summary>Equips the default emotes if the wheel is empty.</summary>
    void EquipDefaultEmotes();
}
