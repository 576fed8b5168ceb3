namespace Client;

/// <summary>Keeps a UI element over a position in the world while the camera moves.</summary>
public sealed class InWorldPlace : Component
{
    [Field] Vector2 mPlace;

    protected override void OnLateFrame()
    {
        if (Camera.Main is { } camera) Node.WorldPosition = camera.ToScreen(mPlace);
    }
}
