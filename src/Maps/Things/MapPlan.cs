using System.Numerics;

namespace Maps;

/// <summary>Positions on the screens that show a plan of the map.</summary>
/// <param name="Sabotages">Position of the button for each sabotage, by its id.</param>
public sealed record MapPlan(Dictionary<string, Vector2> Sabotages);
