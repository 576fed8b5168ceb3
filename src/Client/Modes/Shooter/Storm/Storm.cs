namespace Client;

/// <summary>Shows the storm on the map: the current safe circle, and the next one.</summary>
public sealed class Storm : Component
{
    const float kMinFaceDistance = 4, kFaceOffset = 1.6f;

    /// <summary>The next circle is shown only if its radius is smaller than the current one by more than this.</summary>
    const double kMinShrinkage = 0.5;

    [Field] Node stormVisuals = null!;
    [Field] SafeZonePicture safeZoneVisuals = null!;
    [Field] SafeZonePicture nextZoneVisuals = null!;
    [Field] Node? mFace;

    public string ID { get; private set; } = "";
    /// <summary>True while <see cref="UpdateStorm"/> may change the current circle.</summary>
    public bool IsActive { get; private set; }
    public double StartingRadius { get; private set; }
    public double currentRadius { get; private set; }
    public Vector2 stormCenter { get; private set; }
    /// <summary>Radius to which the circle shrinks; 0 until it begins to shrink for the first time.</summary>
    public double StoppingRadius { get; private set; }
    public Vector2 stoppingCenter { get; private set; }

    public void Initialise(string id)
    {
        ID = id;
        stormCenter = Node.WorldPosition;
        ShowVisuals(false);
    }

    public void Activate(double startingRadius, Vector2 center)
    {
        if (IsActive) return;
        IsActive = true;
        StartingRadius = startingRadius;
        UpdateStorm(startingRadius, center);
        ShowVisuals(true);
    }

    public void Stop() => IsActive = false;

    public void ShowVisuals(bool show) => stormVisuals.Active = show;

    public void UpdateStorm(double radius, Vector2 center)
    {
        if (!IsActive) return;
        currentRadius = radius;
        stormCenter = center;
        UpdateVisuals();
    }

    public void UpdateNextZoneVisual(double endRadius, Vector2 endingCenter)
    {
        StoppingRadius = endRadius;
        stoppingCenter = endingCenter;
        UpdateNextRadius();
    }

    public void UpdateVisuals()
    {
        safeZoneVisuals.Show(stormCenter, reach: new((float)currentRadius));
        UpdateNextRadius();
    }

    public void UpdateNextRadius()
    {
        bool willShrink = StoppingRadius > 0 && StoppingRadius < currentRadius - kMinShrinkage;
        nextZoneVisuals.Node.Active = willShrink;
        nextZoneVisuals.Show(stoppingCenter, reach: new((float)StoppingRadius));
    }

    /// <summary>Shows the face of the storm just outside the circle, in the direction of the camera, if the camera is well inside.</summary>
    protected override void OnFrame()
    {
        if (mFace is null || Camera.Main is not { } camera) return;
        var way = camera.Node.WorldPosition - stormCenter;
        float distance = way.Length();
        float radius = (float)currentRadius;
        bool isOffCenter = distance > 0.1f;
        bool isWellInside = radius - distance > kMinFaceDistance;
        mFace.Active = isOffCenter && isWellInside;
        if (mFace.Active) mFace.WorldPosition = stormCenter + way / distance * (radius + kFaceOffset);
    }
}
