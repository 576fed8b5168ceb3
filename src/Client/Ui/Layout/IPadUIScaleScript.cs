namespace Client;

/// <summary>In squarer windows, where width is scarce, its node is smaller.</summary>
public sealed class IPadUIScaleScript : Component
{
    const float kSquarish = 1.5f;

    [Field] float scaleModifer = 0.85f;

    protected override void OnFirstFrame()
    {
        if (Screen.Aspect < kSquarish) Node.Scale *= scaleModifer;
    }
}
