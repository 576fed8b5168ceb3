using System.Text.Json;

namespace Server;

/// <summary>A wheel with a price for each turn.</summary>
public sealed record PaidWheel(IReadOnlyList<WheelPiece> Wheel, IReadOnlyDictionary<string, int> Price, JsonElement Show);
