/*
 * Parses the colour config into a separate instance, from which Load copies just the array into
 * this one.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Config file with all colours that players can choose.</summary>
public sealed class AvatarColorData : IConfigData
{
    public const string JSON_FILENAME = "jsons/zor_custColor", ROOT_KEY = "zor_custColor";

    /// <summary>
    /// Null until Load or the deserializer sets it.
    /// </summary>
    public ColorInfo[]? colors { get; set; }

    [JsonIgnore] public string FileName => JSON_FILENAME;
    [JsonIgnore] public string RootKey => ROOT_KEY;

    public void Load() => colors = ConfigFile.Read<AvatarColorData>(FileName).colors;
}
