using System.Text.Json;

namespace Server;

/// <summary>The wheel of the day and the one that is turned for gems.</summary>
public sealed record SpinnerRules(DailyWheel Daily, PaidWheel Store);

/// <summary>So many free turns a day, then so many for clips.</summary>
public sealed record DailyWheel(IReadOnlyList<WheelPiece> Wheel, int FreePerDay, int AdPerDay, JsonElement Show);

/// <summary>A wheel with a price for each turn.</summary>
public sealed record PaidWheel(IReadOnlyList<WheelPiece> Wheel, IReadOnlyDictionary<string, int> Price, JsonElement Show);

/// <summary>One piece of a wheel.</summary>
public sealed record WheelPiece(string Id, int Qt, string Rarity, double Weight);
