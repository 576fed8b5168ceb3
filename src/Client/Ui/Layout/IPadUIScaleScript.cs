namespace Client;

/// <summary>Makes its node smaller if it first appears in a window that isn't much wider than high.</summary>
public sealed class IPadUIScaleScript : Component
{
    const float kNarrowAspect = 1.5f;

    [Field] float scaleModifer = 0.85f;

    protected override void OnFirstFrame()
    {
        if (Screen.Aspect < kNarrowAspect) Node.Scale *= scaleModifer;
    }
}
