/*
 * Holds one colour as read from JSON with short keys; its three shades are stored as text codes
 * and converted only when a caller reads them as colours.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>A colour that players can choose, with a lighter and a darker shade.</summary>
public sealed class ColorInfo : Data
{
    public const string kIdKey = "id", kNameKey = "nm", kDescKey = "ds", kNameForChatKey = "nm_cht";
    public const string kHighlightColorKey = "hl_clr", kColorKey = "clr", kShadowColorKey = "shd_clr";

    [JsonPropertyName(kIdKey)] public int Id { get; set; }
    /// <summary>
    /// AvatarDye.Behind compares this name with fixed lists, so a name on none of them gets black
    /// backgrounds.
    /// </summary>
    [JsonPropertyName(kNameKey)] public string Name { get; set; } = "";
    [JsonPropertyName(kDescKey)] public string Description { get; set; } = "";
    [JsonPropertyName(kNameForChatKey)] public string NameForChat { get; set; } = "";
    [JsonPropertyName(kHighlightColorKey)] public string HighlightColorAsString { get; set; } = "";
    [JsonPropertyName(kColorKey)] public string ColorAsString { get; set; } = "";
    [JsonPropertyName(kShadowColorKey)] public string ShadowColorAsString { get; set; } = "";

    /// <summary>
    /// Converted from the code on each read, so a changed code takes effect at once. JsonIgnore
    /// keeps the result out of the JSON.
    /// </summary>
    [JsonIgnore] public Color Color => Util.GetColorByCode(ColorAsString);
    [JsonIgnore] public Color HighlightColor => Util.GetColorByCode(HighlightColorAsString);
    [JsonIgnore] public Color ShadowColor => Util.GetColorByCode(ShadowColorAsString);
}
