using System.Text.Json.Serialization;

namespace Client;

/// <summary>Config file with all pets, the pods from which they hatch, and the strength of their powers.</summary>
public sealed class PetConfigData : IConfigData
{
    [JsonPropertyName("pets")] public List<PetData> Pets { get; set; } = [];
    [JsonPropertyName("pods")] public List<PodData> Pods { get; set; } = [];
    /// <summary>Strength of the powers, by rarity of the pet and then by number of the mode.</summary>
    [JsonPropertyName("pow")] public Dictionary<string, Dictionary<string, PowerInfo>> PowerInfoData { get; set; } = [];
    [JsonPropertyName("setting")] public PetSetting PetSetting { get; set; } = new();

    [JsonIgnore] public string FileName => "jsons/zor_pets";
    [JsonIgnore] public string RootKey => "zor_pets";

    public void Load()
    {
        var file = ConfigFile.Read<PetConfigData>(FileName);
        Pets = file.Pets;
        Pods = file.Pods;
        PowerInfoData = file.PowerInfoData;
        PetSetting = file.PetSetting;
    }

    public void Refresh() => Load();

    public List<PetData> GetSupportedPets() => Pets.FindAll(pet => pet.IsSupportedByClient);

    /// <summary>The pods that the pet shop lists.</summary>
    public List<PodData> GetSupportedPods() => Pods.FindAll(pod => pod is { IsStoreVisible: true, IsSupportedByClient: true });

    public PetSetting GetPetSetting() => PetSetting;
    public PetData? GetPet(string? itemId) => Pets.Find(pet => pet.Id == itemId && pet.IsSupportedByClient);
    public PodData? GetPod(string? itemId) => Pods.Find(pod => pod.Id == itemId && pod.IsSupportedByClient);
    public List<PodData> GetPodsForExchange(PetData pet) => GetSupportedPods().FindAll(pod => pod.GetExchangeData(pet) != null);
    public Dictionary<string, PowerInfo>? GetPowerInfo(PetData? pet) => GetPowerInfo(pet?.Rarity);
    public Dictionary<string, PowerInfo>? GetPowerInfo(string? rarity) => string.IsNullOrEmpty(rarity) ? null : PowerInfoData.GetValueOrDefault(rarity);
}
