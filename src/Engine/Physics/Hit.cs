using System.Numerics;

namespace Engine;

/// <summary>
/// The collider that a ray or a moving box has hit, the point, and the distance up to there. For a box, the point is where its centre is then.
/// </summary>
public record struct Hit(Collider Collider, Vector2 Point, float Distance);
