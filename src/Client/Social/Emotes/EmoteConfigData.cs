/*
 * Holds the emotes read from a JSON file, where Load replaces the whole list and GetEmoteData
 * returns the first entry with the id, or null if there is none.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Configuration of all emotes.</summary>
public sealed class EmoteConfigData : IConfigData
{
    [JsonPropertyName("zor_emotes")] public List<EmoteData> Emotes { get; set; } = [];

    [JsonIgnore] public string FileName => "jsons/zor_emotes";
    [JsonIgnore] public string RootKey => "zor_emotes";

    public void Load() => Emotes = ConfigFile.Read<EmoteConfigData>(FileName).Emotes;

    public EmoteData? GetEmoteData(string itemId) => Emotes.Find(emote => emote.Id == itemId);
}
