/*
 * Holds a shop tab's type, name and position under short JSON keys; the parameterless constructor
 * lets the serializer create a tab before filling its properties.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>One tab of the shop.</summary>
public sealed class ShopTab
{
    public ShopTab()
    {
    }

    public ShopTab(string type, string tabName, int index)
    {
        Type = type;
        TabName = tabName;
        this.index = index;
    }

    [JsonPropertyName("typ")] public string Type { get; set; } = "";
    [JsonPropertyName("tbn")] public string TabName { get; set; } = "";
    [JsonPropertyName("idx")] public int index { get; set; }
}
