namespace VelMora.Core;

/// <summary>Description of a game event for its popup, and how often the popup is shown.</summary>
public sealed class GameEventPopupData
{
    [System.Text.Json.Serialization.JsonPropertyName("ds")] public string? Description { get; set; }
    public int EventPopupShowCount { get; set; }
    public bool ShouldResetPopupCountDaily { get; set; }
}
