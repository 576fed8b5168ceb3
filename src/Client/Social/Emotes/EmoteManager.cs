namespace Client;

/// <summary>Which emotes there are, and which the player has on his wheel.</summary>
public static class EmoteManager
{
    const string kSlot = "emote";

    static List<EmoteData> All => GameManager.GetInstance().configData?.emoteConfigData.Emotes ?? [];

    /// <summary>Those that this version of the game can show.</summary>
    public static List<EmoteData> GetEmotes() => All.FindAll(emote => GameElementManager.GetGameElementById(emote.Id)?.IsSupportedByClient == true);

    public static EmoteData? GetEmoteStoreDetail(string index) => All.Find(emote => emote.Id == (index.Length == 1 ? $"IGE-00{index}" : $"IGE-0{index}"));

    /// <summary>In the order of their places.</summary>
    public static List<EmoteData> GetEquippedEmotes() => VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary()
        .Where(worn => worn.Key.Contains(kSlot, StringComparison.Ordinal))
        .OrderBy(worn => worn.Key, StringComparer.Ordinal)
        .Select(worn => All.Find(emote => emote.Id.Equals(worn.Value)))
        .OfType<EmoteData>().ToList() ?? [];

    public static EmoteData? GetEmoteInSlot(int slot) =>
        VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary().GetValueOrDefault($"{kSlot}_{slot}") is string id ? All.Find(emote => emote.Id == id)
            : null;

    public static void EquipEmote(string emoteId, int slot, Action<bool>? callback) => Equipment.Put(emoteId, $"{kSlot}_{slot}", callback);
}
