namespace Client;

/// <summary>Which emotes there are, and which the player has on his wheel.</summary>
public interface IEmoteManager
{
    /// <summary>Takes the place of the emote in that slot. The callback hears whether the server agrees.</summary>
    void EquipEmote(string emoteId, int slot, Action<bool>? callback);

    /// <summary>By slot, in the order of the slots.</summary>
    OrderedDictionary<string, string> GetEquippedEmotes();
    bool IsEmoteOwned(string emoteId);
    bool IsEmoteEquipped(string emoteId);
    bool IsEmoteSlotUsed(int slot);

    /// <summary>Also of one that this version of the game can't show.</summary>
    EmoteStoreDetail? GetEmoteStoreDetail(string emoteId);
    List<EmoteStoreDetail> GetEmotes();

    /// <summary>Fills the wheel of somebody who has none on it.</summary>
    void EquipDefaultEmotes();
}
