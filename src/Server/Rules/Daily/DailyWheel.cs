using System.Text.Json;

namespace Server;

/// <summary>The daily wheel, with a number of free turns per day and further ones for video ads.</summary>
/// <param name="Show">The wheel's look for the client: title, description, image and the chance of each rarity.</param>
public sealed record DailyWheel(IReadOnlyList<WheelPiece> Wheel, int FreePerDay, int AdPerDay, JsonElement Show);
