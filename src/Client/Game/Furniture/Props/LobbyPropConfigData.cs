/*
 * Holds the prop list read from a JSON config file and finds props in it by id or short name; the
 * list is empty until Load runs.
 */
using System.Text.Json.Serialization;
using Client;

namespace QZ.Core.Maps;

/// <summary>The configuration file with all props.</summary>
public sealed class LobbyPropConfigData : IConfigData
{
    const string JSON_FILENAME = "jsons/zor_lobby", ROOT_KEY = "zor_lobby";

    [JsonPropertyName(ROOT_KEY)] public LobbyPropInfo[] LobbyPropData { get; set; } = [];

    [JsonIgnore] public string FileName => JSON_FILENAME;
    [JsonIgnore] public string RootKey => ROOT_KEY;

    /// <summary>
    /// Swaps the whole array, so a caller that kept an earlier one doesn't see the new props.
    /// </summary>
    public void Load() => LobbyPropData = ConfigFile.Read<LobbyPropConfigData>(FileName).LobbyPropData;

    public LobbyPropInfo[] GetLobbyPropData() => LobbyPropData;
    /// <summary>
    /// Compares ids exactly, including case; the first match wins.
    /// </summary>
    public LobbyPropInfo? GetLobbyPropInfoFor(string? id) => Array.Find(LobbyPropData, prop => prop.Id == id);
    public LobbyPropInfo? GetLobbyPropInfoForShortName(string? code) => Array.Find(LobbyPropData, prop => prop.ShortName == code);
}
