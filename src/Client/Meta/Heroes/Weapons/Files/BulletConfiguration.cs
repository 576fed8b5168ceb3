/*
 * Maps the bullets file to a list, which Load fills.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The configuration file with all bullets.</summary>
public sealed class BulletConfiguration : IConfigData
{
    [JsonPropertyName("bullets")] public List<BulletData> Bullets { get; set; } = [];
    [JsonIgnore] public string FileName => "jsons/zor_bullets";
    [JsonIgnore] public string RootKey => "zor_bullets";

    public void Load()
    {
        // Replaces the list only if the file yields at least one bullet; a null or empty result
        // keeps the earlier list.
        if (ConfigFile.Read<BulletConfiguration>(FileName) is { Bullets.Count: > 0 } read) Bullets = read.Bullets;
    }
}
