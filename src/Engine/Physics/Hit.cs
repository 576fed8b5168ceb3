using System.Numerics;

namespace Engine;

/// <summary>
/// What a ray or a moving box has hit: the collider, the point, and the distance to that point. For a box, the point is where its centre is at that moment.
/// </summary>
public record struct Hit(Collider Collider, Vector2 Point, float Distance);
