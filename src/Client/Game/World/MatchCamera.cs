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

    /// <summary>Half the height of the visible area, in units; null for the usual size.</summary>
    public float? HalfHeight { get; set; }

    /// <summary>Position of the map's camera through which the player looks; null while the camera follows its target.</summary>
    Vector2? mMapCameraPosition;

    /// <summary>Shows what a camera of the map sees; null to follow the target again.</summary>
    public void LookFrom(MapFrame? camera)
    {
        mMapCameraPosition = camera?.At;
        HalfHeight = camera is null ? null : MathF.Max(fOrthographicCameraSize, camera.Size);
        if (camera is null && Target.IsAlive()) Node.WorldPosition = Target.WorldPosition;
    }

    protected override void OnLateFrame()
    {
        float usual = IsForGhost ? fOrthographicCameraSize * kGhostFactor : fOrthographicCameraSize;
        float wanted = HalfHeight ?? usual;
        mCamera.Size += (wanted - mCamera.Size) * MathF.Min(1, kZoomRate * Clock.Delta);
        Vector2 goal;
        if (mMapCameraPosition is { } mapCameraPosition) goal = mapCameraPosition;
        else if (Target.IsAlive()) goal = Target.WorldPosition + sTargetOffset;
        else return;
        var way = goal - Node.WorldPosition;
        // The camera covers the same share of the way in the same time, whatever the frame rate.
        float shareOfWay = 1 - MathF.Exp(-kFollowRate * Clock.Delta);
        if (way.Length() > kJumpDistance) Node.WorldPosition = goal;
        else Node.WorldPosition += way * shareOfWay;
    }
}
