/*
 * Reads the list of difficulty levels from the bots file and finds levels by Id.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The file of all difficulty levels of bots.</summary>
public sealed class BotDifficultyData : IConfigData
{
    [JsonPropertyName("bots")] public List<AIDifficultyData> Bots { get; set; } = [];
    [JsonIgnore] public string FileName => "jsons/bots";
    [JsonIgnore] public string RootKey => "bots";

    public void Load()
    {
        // If nothing is read, or no levels, the current list stays, so a Refresh can't empty it.
        if (ConfigFile.Read<BotDifficultyData>(FileName) is { Bots.Count: > 0 } read) Bots = read.Bots;
    }

    public void Refresh() => Load();

    public AIDifficultyData? GetDifficultyById(string? baseId) => Bots.Find(level => level.Id == baseId);
}
