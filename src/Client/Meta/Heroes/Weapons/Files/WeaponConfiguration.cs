using System.Text.Json.Serialization;
using Client;

namespace Configurations.Heros;

/// <summary>The file of all weapons. To find a weapon, use <see cref="global::Heros.WeaponConfiguration"/>, which also knows its bullet.</summary>
public sealed class WeaponConfiguration : IConfigData
{
    [JsonPropertyName("weapons")] public List<WeaponData> Weapons { get; set; } = [];
    [JsonIgnore] public string FileName => "jsons/zor_weapons";
    [JsonIgnore] public string RootKey => "zor_weapons";

    public void Load()
    {
        if (ConfigFile.Read<WeaponConfiguration>(FileName) is { Weapons.Count: > 0 } read) Weapons = read.Weapons;
    }
}
