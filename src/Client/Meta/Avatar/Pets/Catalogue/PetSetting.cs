/*
 * Holds a default pet id for each species and a default pod id, filled from the JSON keys on the
 * properties; DefaultFor picks among the pet ids.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The pets and the pod that the pet shop selects by default.</summary>
public sealed class PetSetting : Data
{
    [JsonPropertyName("defaultDogId")] public string DogDefaultId { get; set; } = "";
    [JsonPropertyName("defaultCatId")] public string CatDefaultId { get; set; } = "";
    [JsonPropertyName("defaultBirdId")] public string BirdDefaultId { get; set; } = "";
    [JsonPropertyName("defaultDragonId")] public string DragonDefaultId { get; set; } = "";
    [JsonPropertyName("defaultPodId")] public string PodDefaultId { get; set; } = "";

    /// <summary>
    /// Dog, None and All fall to the last arm, as would any species added to PetType without an arm
    /// here.
    /// </summary>
    public string DefaultFor(PetType species) => species switch
    {
        PetType.Cat => CatDefaultId,
        PetType.Bird => BirdDefaultId,
        PetType.Dragon => DragonDefaultId,
        _ => DogDefaultId,
    };
}
