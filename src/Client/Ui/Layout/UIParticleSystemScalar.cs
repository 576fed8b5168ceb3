namespace Client;

/// <summary>Makes particles as large as the place they are shown in.</summary>
public sealed class UIParticleSystemScalar : Component
{
    [Field] float scaleFactor = 1;

    protected override void OnFirstFrame() => AdjustScale();

    public void AdjustScale() => Node.Scale = Rect.Size * scaleFactor;
}
