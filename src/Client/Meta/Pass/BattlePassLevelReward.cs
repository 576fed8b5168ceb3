using System.Text.Json.Serialization;
using Api;

namespace Client;

/// <summary>The free or the golden reward of a level.</summary>
public sealed record BattlePassLevelReward([property: JsonPropertyName("id")] string ItemId, [property: JsonPropertyName("qt")] int Quantity)
{
    public Reward ToReward() => new() { ItemId = ItemId, Quantity = Quantity };
}
