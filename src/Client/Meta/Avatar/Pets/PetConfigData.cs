/*
 * Copies pets, pods and powers from the config file into this object; until Load has run, the
 * lookups by id search empty lists.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>All pets and their pods.</summary>
public sealed class PetConfigData : IConfigData
{
    [JsonPropertyName("pets")] public List<PetData> Pets { get; set; } = [];
    [JsonPropertyName("pods")] public List<PodData> Pods { get; set; } = [];
    /// <summary>By rarity, then by mode, then by power.</summary>
    [JsonPropertyName("pow")] public Dictionary<string, Dictionary<string, Dictionary<string, float>>> PowerInfoData { get; set; } = [];

    [JsonIgnore] public string FileName => "jsons/zor_pets";
    [JsonIgnore] public string RootKey => "zor_pets";

    public void Load()
    {
        // Read returns a separate object, so a newly added config property must also be copied
        // below.
        var file = ConfigFile.Read<PetConfigData>(FileName);
        (Pets, Pods, PowerInfoData) = (file.Pets, file.Pods, file.PowerInfoData);
    }

    /// <summary>
    /// The first match wins; support by the client isn't checked.
    /// </summary>
    public PetData? GetPet(string? id) => Pets.Find(pet => pet.Id == id);
    public PodData? GetPod(string? id) => Pods.Find(pod => pod.Id == id);
}
