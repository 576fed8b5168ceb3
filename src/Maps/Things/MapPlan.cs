using System.Numerics;

namespace Maps;

/// <summary>What the map screens need to know of a map.</summary>
/// <param name="Sabotages">Where the button of each of them lies, by its id.</param>
public sealed record MapPlan(Dictionary<string, Vector2> Sabotages);
