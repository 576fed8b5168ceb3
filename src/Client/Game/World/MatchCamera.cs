using Maps;

namespace Client;

/// <summary>Keeps a figure in the middle of the picture; ghosts see a little more of the house.</summary>
public sealed class MatchCamera : Component
{
    const float fOrthographicCameraSize = 6, kGhostSees = 1.2f, kCatchUp = 12, kJump = 12, kZooms = 2;
    static readonly Vector2 sAbove = new(0, 0.8f);

    [Field] Camera mCamera = null!;

    public Node? Target { get; set; }
    public bool IsForGhost { get; set; }

    /// <summary>Half the height that it shows just now, if not the usual one.</summary>
    public float Width { get; set; }

    /// <summary>Hangs there instead.</summary>
    Vector2? Place { get; set; }

    /// <summary>Through a camera of the map, which may see more than I; null: with my own eyes again.</summary>
    public void LookFrom(MapFrame? camera)
    {
        Place = camera?.At;
        Width = camera is null ? 0 : MathF.Max(fOrthographicCameraSize, camera.Size);
        if (camera is null && Target.IsAlive()) Node.WorldPosition = Target.WorldPosition;
    }

    protected override void OnLateFrame()
    {
        float wanted = Width > 0 ? Width : fOrthographicCameraSize * (IsForGhost ? kGhostSees : 1);
        mCamera.Size += (wanted - mCamera.Size) * MathF.Min(1, kZooms * Clock.Delta);
        if (Place is null && !Target.IsAlive()) return;
        var place = Place ?? Target!.WorldPosition + sAbove;
        var way = place - Node.WorldPosition;
        Node.WorldPosition = way.Length() > kJump ? place : Node.WorldPosition + way * (1 - MathF.Exp(-kCatchUp * Clock.Delta));
    }
}
