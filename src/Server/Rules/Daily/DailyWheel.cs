using System.Text.Json;

namespace Server;

/// <summary>So many free turns a day, then so many for clips.</summary>
public sealed record DailyWheel(IReadOnlyList<WheelPiece> Wheel, int FreePerDay, int AdPerDay, JsonElement Show);
