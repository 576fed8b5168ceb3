namespace Client;

/// <summary>A skin: looks for the elements of many screens, by entry. Elements without one keep what their template gives them.</summary>
public sealed class UIData
{
    public Dictionary<string, ImageData> Images { get; set; } = [];
    public Dictionary<string, TextData> Texts { get; set; } = [];
    public Dictionary<string, TabData> Tabs { get; set; } = [];
}
