using System.Text.Json.Serialization;

namespace Client;

/// <summary>A named value of an option, and the modes that offer it.</summary>
public sealed class QZSettingDropDownValue
{
    [JsonPropertyName("gs_vl")] public string DropDownValue { get; set; } = "";
    [JsonPropertyName("gs_vl_desc")] public string DropDownValueDesc { get; set; } = "";
    [JsonPropertyName("ga_md")] public List<int> ModeAppliedTo { get; set; } = [];
}
