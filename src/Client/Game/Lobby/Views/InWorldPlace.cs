namespace Client;

/// <summary>Keeps a piece of the interface over a place of the world, whatever the camera does.</summary>
public sealed class InWorldPlace : Component
{
    [Field] Vector2 mPlace;

    protected override void OnLateFrame()
    {
        if (Camera.Main is { } camera) Node.WorldPosition = camera.ToScreen(mPlace);
    }
}
