using System.Numerics;

namespace Engine;

/// <summary>Draws an outline around the image, panel or text of its node.</summary>
public class Outline : Shadow
{
    static readonly Vector2[] sRound = [new(1, 1), new(1, -1), new(-1, 1), new(-1, -1), new(1, 0), new(-1, 0), new(0, 1), new(0, -1)];

    internal override ReadOnlySpan<Vector2> Copies => sRound;
}
