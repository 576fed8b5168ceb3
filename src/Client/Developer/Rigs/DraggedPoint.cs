namespace Client;

/// <summary>Something in the world that the pointer moves.</summary>
public sealed class DraggedPoint : Component
{
    protected override void OnDrag(Pointer p)
    {
        if (Camera.Main is { } camera) Node.WorldPosition = camera.ToWorld(p.Position);
    }
}
