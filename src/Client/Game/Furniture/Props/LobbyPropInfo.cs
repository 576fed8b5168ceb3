/*
 * Describes one prop as read from JSON with abbreviated keys, and derives the names of its icon,
 * tile and downloads from those values. Rarity and client support are not part of the JSON: each
 * access looks up the game element by Id, and falls back to an empty string or false if there is
 * none.
 */
using System.Text.Json.Serialization;
using Client;

namespace QZ.Core.Maps;

/// <summary>A prop for decorating a room, such as furniture, a floor or a wallpaper.</summary>
public sealed class LobbyPropInfo : Data
{
    [JsonPropertyName("sort")] public int SortOrder { get; set; }
    [JsonPropertyName("tp")] public string? Type { get; set; }
    [JsonPropertyName("stp")] public string? SortType { get; set; }
    [JsonPropertyName("id")] public string? Id { get; set; }
    [JsonPropertyName("nm")] public string? Name { get; set; }
    [JsonPropertyName("ds")] public string? Description { get; set; }
    [JsonPropertyName("cat")] public string? Category { get; set; }
    [JsonPropertyName("isv")] public bool IsVisible { get; set; }
    [JsonPropertyName("snm")] public string? ShortName { get; set; }
    [JsonPropertyName("iurl")] public string? IconUrl { get; set; }
    [JsonPropertyName("tm")] public string? ItemTheme { get; set; }
    [JsonPropertyName("code")] public string? CategoryCode { get; set; }
    [JsonPropertyName("ptp")] public string? ParentType { get; set; }
    [JsonPropertyName("ist")] public bool IsTiledAsset { get; set; }
    /// <summary>
    /// This flag and the next two stay true if the JSON leaves out their keys; the other flags are
    /// then false.
    /// </summary>
    [JsonPropertyName("iso")] public bool IsOptional { get; set; } = true;
    [JsonPropertyName("all")] public bool ApplyToAll { get; set; } = true;
    [JsonPropertyName("reqd")] public bool DoesRequireDownload { get; set; } = true;

    [JsonIgnore] public string IconName => "icon_" + ShortName;
    /// <summary>
    /// A tiled asset has a tile named after itself, while other props share one per type and
    /// category code: "wall" and "abc" give "tile_wall_abc".
    /// </summary>
    [JsonIgnore] public string TileName => IsTiledAsset ? TileOf(ShortName) : TileOf($"{Type}_{CategoryCode}");
    [JsonIgnore] public GameElement? LobbyPropItemElement => Id is null ? null : GameElementManager.GetGameElementById(Id);
    [JsonIgnore] public string Rarity => LobbyPropItemElement?.Rarity ?? "";
    /// <summary>
    /// False without a game element, which keeps the prop out of LobbyPropManager's lists by
    /// category.
    /// </summary>
    [JsonIgnore] public bool IsSupportedByClient => LobbyPropItemElement?.IsSupportedByClient ?? false;

    public static string TileOf(string? shortName) => "tile_" + shortName;

    /// <summary>Addresses of the content that has to be downloaded; null if the prop comes with the game.</summary>
    public List<string>? GetDownloadableKeys()
    {
        if (!DoesRequireDownload) return null;
        // A prop that isn't tiled needs its own content besides the shared tile.
        return IsTiledAsset ? [TileName] : [TileName, ShortName ?? ""];
    }
}
