using System.Text.Json.Serialization;

namespace Client;

/// <summary>A part of the season that has its own missions.</summary>
public sealed record BattlePassStageInfo(
    [property: JsonPropertyName("no")] int Stage,
    [property: JsonPropertyName("st")] long StartTime,
    [property: JsonPropertyName("tg")] string Tag)
{
    public bool IsUnlocked => StartTime < VLSDKManager.ServerTimestamp;
}
