using System.Text.Json;

namespace Server;

/// <summary>A wheel with a price for each turn.</summary>
/// <param name="Price">The amount of each currency that a turn costs. The player pays all of them.</param>
/// <param name="Show">The wheel's look for the client: title, description, image and the chance of each rarity.</param>
public sealed record PaidWheel(IReadOnlyList<WheelPiece> Wheel, IReadOnlyDictionary<string, int> Price, JsonElement Show);
