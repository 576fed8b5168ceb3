namespace Client;

/// <summary>A node that can be dragged with the pointer.</summary>
public sealed class DraggedPoint : Component
{
    protected override void OnDrag(Pointer p)
    {
        if (Camera.Main is { } camera) Node.WorldPosition = camera.ToWorld(p.Position);
    }
}
