namespace Client;

/// <summary>Scales particles to the size of the rectangle that shows them.</summary>
public sealed class UIParticleSystemScalar : Component
{
    [Field] float scaleFactor = 1;

    protected override void OnFirstFrame() => AdjustScale();

    public void AdjustScale() => Node.Scale = Rect.Size * scaleFactor;
}
