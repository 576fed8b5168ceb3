using System.Text.Json;

namespace Client;

/// <summary>What a power-up does, by the numbers that a room takes.</summary>
/// <param name="Heals">The part of his health that comes back.</param>
/// <param name="Faster">The part of his speed that is added.</param>
/// <param name="HealthTimes">How much more a giant can take.</param>
public sealed record GiftNumbers(float Heals, float Faster, float HealthTimes)
{
    static Dictionary<string, GiftNumbers>? sAll;

    public static GiftNumbers Of(string type) => (sAll ??= Read())[type];

    static Dictionary<string, GiftNumbers> Read()
    {
        using var rules = JsonDocument.Parse(Content.Text("rules/shooter")!);
        return rules.RootElement.GetProperty("powerUps").Deserialize<Dictionary<string, GiftNumbers>>(JsonSerializerOptions.Web)!;
    }
}
