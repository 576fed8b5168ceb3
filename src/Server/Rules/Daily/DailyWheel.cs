using System.Text.Json;

namespace Server;

/// <summary>The daily wheel, with a number of free turns per day and further ones for video ads.</summary>
public sealed record DailyWheel(IReadOnlyList<WheelPiece> Wheel, int FreePerDay, int AdPerDay, JsonElement Show);
