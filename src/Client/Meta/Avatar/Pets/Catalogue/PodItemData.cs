using System.Text.Json.Serialization;

namespace Client;

/// <summary>A pet that may hatch from a pod, and its chance in percent.</summary>
public sealed class PodItemData : Data
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("dis")] public float Distribution { get; set; }

    [JsonIgnore] public GameElement? PodItemElement => GameElementManager.GetGameElementById(Id);
    [JsonIgnore] public bool IsSupportedByClient => PodItemElement?.IsSupportedByClient == true;
}
