using System.Numerics;

namespace Engine;

/// <summary>What a ray or a swept box met, where, and how far away.</summary>
public record struct Hit(Collider Collider, Vector2 Point, float Distance);
