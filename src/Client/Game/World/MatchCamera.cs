using Maps;

namespace Client;

/// <summary>Follows the player's figure, or shows what a camera of the map sees. Ghosts see a larger area.</summary>
public sealed class MatchCamera : Component
{
    const float fOrthographicCameraSize = 6, kGhostFactor = 1.2f, kFollowRate = 12, kJumpDistance = 12, kZoomRate = 2;
    static readonly Vector2 sTargetOffset = new(0, 0.8f);

    [Field] Camera mCamera = null!;

    public Node? Target { get; set; }
    public bool IsForGhost { get; set; }

    /// <summary>Despite its name, half the height of the visible area in units; 0 for the usual size.</summary>
    public float Width { get; set; }

    /// <summary>Position of the map's camera through which the player looks; null while the camera follows its target.</summary>
    Vector2? Place { get; set; }

    /// <summary>Shows what a camera of the map sees; null to follow the target again.</summary>
    public void LookFrom(MapFrame? camera)
    {
        Place = camera?.At;
        Width = camera is null ? 0 : MathF.Max(fOrthographicCameraSize, camera.Size);
        if (camera is null && Target.IsAlive()) Node.WorldPosition = Target.WorldPosition;
    }

    protected override void OnLateFrame()
    {
        float usual = IsForGhost ? fOrthographicCameraSize * kGhostFactor : fOrthographicCameraSize;
        float wanted = Width > 0 ? Width : usual;
        mCamera.Size += (wanted - mCamera.Size) * MathF.Min(1, kZoomRate * Clock.Delta);
        if (Place is null && !Target.IsAlive()) return;
        var place = Place ?? Target!.WorldPosition + sTargetOffset;
        var way = place - Node.WorldPosition;
        // The camera covers the same share of the way in the same time, whatever the frame rate.
        float shareOfWay = 1 - MathF.Exp(-kFollowRate * Clock.Delta);
        if (way.Length() > kJumpDistance) Node.WorldPosition = place;
        else Node.WorldPosition += way * shareOfWay;
    }
}
