using System.Text.Json.Serialization;
using Api;

namespace Client;

/// <summary>What one side of a level gives.</summary>
public sealed record BattlePassLevelReward([property: JsonPropertyName("id")] string ItemId, [property: JsonPropertyName("qt")] int Quantity)
{
    public Reward ToReward() => new() { ItemId = ItemId, Quantity = Quantity };
}
