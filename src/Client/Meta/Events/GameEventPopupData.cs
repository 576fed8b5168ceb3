namespace VelMora.Core;

/// <summary>How often the popup of a game event interrupts the player, and what it says.</summary>
public sealed class GameEventPopupData
{
    [System.Text.Json.Serialization.JsonPropertyName("ds")] public string? Description { get; set; }
    public int EventPopupShowCount { get; set; }
    public bool ShouldResetPopupCountDaily { get; set; }
}
