/*
 * Joins the emote configuration with the equipped items in the current player's record. An emote
 * slot is an item slot with a name such as emote_0, which NameOf builds and SlotOf recognises. The
 * queries about the wheel go through GetEquippedEmotes, which builds a new dictionary on each
 * call, so a change to its result doesn't alter the wheel. Without a record the wheel reads as
 * empty and no emote counts as owned.
 */
using System.Globalization;

namespace Client;

/// <summary>Reads the game's emotes from the configuration, and the emotes on the player's wheel from the player's data.</summary>
public sealed class EmoteManager(EmoteConfigData emoteConfigData) : IEmoteManager
{
    const string EMOTE_SLOT_PREFIX = "emote";

    static VLPlayerGame? Record => VLSDKManager.CurrentPlayerGame;

    public void EquipEmote(string emoteId, int slot, Action<bool>? callback) => Equipment.Put(emoteId, NameOf(slot), callback);

    public OrderedDictionary<string, string> GetEquippedEmotes()
    {
        var items = Record?.GetEquippedAsObjectDictionary() ?? [];
        // Sorts by the number rather than the name, since as text emote_10 would come before
        // emote_2.
        var emotes = items.Where(item => SlotOf(item.Key) != null).OrderBy(item => SlotOf(item.Key));
        return new(emotes.Select(emote => KeyValuePair.Create(emote.Key, emote.Value?.ToString() ?? "")));
    }

    public bool IsEmoteOwned(string emoteId) => Record?.IsItemOwned(emoteId) == true;
    public bool IsEmoteEquipped(string emoteId) => GetEquippedEmotes().ContainsValue(emoteId);
    public bool IsEmoteSlotUsed(int slot) => GetEquippedEmotes().ContainsKey(NameOf(slot));
    public string? GetEmoteInSlot(int slot) => GetEquippedEmotes().GetValueOrDefault(NameOf(slot));

    public EmoteStoreDetail? GetEmoteStoreDetail(string emoteId) => emoteConfigData.GetEmoteData(emoteId) is { } emote ? new(emote) : null;

    public List<EmoteStoreDetail> GetEmotes() =>
        [.. emoteConfigData.Emotes.Select(emote => new EmoteStoreDetail(emote)).Where(emote => emote.IsSupportedByClient)];

    public void EquipDefaultEmotes()
    {
        if (Record is not { } record || GetEquippedEmotes().Count > 0) return;
        // The index is counted after the filter, so the defaults fill the slots from 0 without
        // gaps: if only the second and fifth emotes are defaults, they go to emote_0 and emote_1.
        var slots = emoteConfigData.Emotes.Where(emote => emote.IsDefault).Select((emote, slot) => (NameOf(slot), emote.Id)).ToDictionary();
        if (slots.Count > 0) VLSDKManager.Instance.EquipItems(VLSDKManager.PlayerId, VLConstants.ClientGameId, record, slots, callback: null);
    }

    static string NameOf(int slot) => $"{EMOTE_SLOT_PREFIX}_{slot}";

    /// <summary>Number of an emote slot; null if the name belongs to another kind of slot.</summary>
    static int? SlotOf(string name)
    {
        // "emote_3" gives 3, while "emote", "emote_x" and "emote_1_2" give null. NumberStyles.None
        // also refuses signs and spaces, as in "emote_-1".
        if (name.Split('_') is not [EMOTE_SLOT_PREFIX, var number]) return null;
        return int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out int slot) ? slot : null;
    }
}
