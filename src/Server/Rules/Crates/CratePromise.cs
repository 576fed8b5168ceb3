using System.Text.Json.Serialization;

namespace Server;

/// <summary>What the shop promises about the contents of a kind of crate. The server draws the contents accordingly.</summary>
/// <param name="Cards">Number of tokens of heroes in the crate.</param>
/// <param name="Shares">Probability of each rarity of heroes.</param>
/// <param name="Guaranteed">Rarities of which the crate surely contains a hero, with the least number of tokens of that hero.</param>
public sealed record CratePromise(
    string Id,
    [property: JsonPropertyName("cc")] int Cards,
    [property: JsonPropertyName("gc")] int Gold,
    [property: JsonPropertyName("gmc")] int Gems,
    [property: JsonPropertyName("prob")] IReadOnlyDictionary<string, CratePromise.Share> Shares,
    [property: JsonPropertyName("gcc")] IReadOnlyDictionary<string, int> Guaranteed)
{
    /// <summary>Probability of one rarity.</summary>
    public readonly record struct Share([property: JsonPropertyName("dis")] double Chance);
}
