namespace ThrowableWeaponSystem;

/// <summary>Draws a path as cubic Bézier curves. Each curve has four handles, and starts at the last handle of the curve before.</summary>
public sealed class ThrowableProjectileWeaponLineRenderer : Component
{
    [Field] List<Node> mHandles = [];
    [Field] int mSegments = 16;
    DottedLine mLine = null!;

    public void Initialize(DottedLine line) => mLine = line;

    public void DrawPath()
    {
        mLine.Points.Clear();
        for (int first = 0; first + 3 < mHandles.Count; first += 3)
        {
            var a = mHandles[first].WorldPosition;
            var b = mHandles[first + 1].WorldPosition;
            var c = mHandles[first + 2].WorldPosition;
            var d = mHandles[first + 3].WorldPosition;
            for (int i = 0; i < mSegments; i++)
            {
                float t = (float)i / (mSegments - 1);
                float u = 1 - t;
                mLine.Points.Add(u * u * u * a + 3 * u * u * t * b + 3 * u * t * t * c + t * t * t * d);
            }
        }
    }
}
