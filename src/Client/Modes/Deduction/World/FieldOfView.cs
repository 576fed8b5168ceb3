using Maps;

namespace Client;

/// <summary>The local player's field of view: reaches up to a distance, and is blocked by walls and closed doors.</summary>
public sealed class FieldOfView : Component
{
    const int kRays = 180;

    /// <summary>Depth to which a wall itself is visible, in world units.</summary>
    const float kIntoWall = 0.3f;

    /// <summary>View distance while the player moves from one vent to another, in world units.</summary>
    const float kVentViewDistance = 0.3f;

    /// <summary>World units by which the view distance changes in a second.</summary>
    const float kChangeSpeed = 5;
    const float kMaxDistance = 60, kFullCircle = 360;

    [Field] Sight mSight = null!;
    [Field] MapView mMap = null!;

    readonly Vector2[] mDirections = new Vector2[kRays + 1];
    Vector2[] mPoints = [];
    Vector2? origin;
    float fov = kFullCircle, startingAngle, viewDistance, viewDistanceTo;
    bool bRangeInc, bRangeDec, mSeesAll;

    /// <summary>Obstacles of the maze in which the player is; null for those of the map.</summary>
    public Obstacles? Walls { get; set; }

    Obstacles? CurrentWalls => Walls ?? mMap.Layout?.Obstacles;

    /// <summary>Position of the security camera that the player looks through; else null.</summary>
    public Vector2? CameraPosition { get; set; }

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True while the player moves from one vent to another, where there is nothing to see.</summary>
    static bool IsShut => VentManager.Instance is { ignoreVentAction: true };

    bool IsFullCircle => fov >= kFullCircle;

    Vector2? Eyes => CameraPosition ?? origin;

    float Reach => IsShut ? kVentViewDistance : MathF.Min(viewDistance, kMaxDistance);

    protected override void OnCreated() => UpdateRays();

    protected override void OnFirstFrame() => InitializeFieldOfViewValues();

    void InitializeFieldOfViewValues() => viewDistance = viewDistanceTo = Game.PlayerVision * (1 + GetVisionMultipler());

    /// <summary>Share by which the player's pet extends the view distance.</summary>
    static float GetVisionMultipler()
    {
        if (Game.GameData.GetMyPlayer() is not { IsAlive: true, IsSpectator: false } me || Game.PlayerPetManager is not { } pets) return 0;
        return pets.GetPetPowerUpBasedOnType(me.IsDevil ? PetPowerType.DevilVision : PetPowerType.PumbleVision, pets.GetPet(me.Avatar?.Pet), Game.Mode);
    }

    /// <summary>Sets the position of the player's eyes.</summary>
    public void SetOrigin(Vector2 origin) => this.origin = origin;

    /// <summary>Changes the view distance, to which a pet may add.</summary>
    /// <param name="rangeInc">True if the distance increases gradually, false if at once.</param>
    /// <param name="rangeDec">True if the distance decreases gradually, false if at once.</param>
    public void SetViewDistance(float viewDistance, bool rangeInc, bool rangeDec)
    {
        viewDistanceTo = viewDistance * (1 + GetVisionMultipler());
        bRangeInc = rangeInc;
        bRangeDec = rangeDec;
    }

    /// <summary>Sets the angle of the field of view in degrees.</summary>
    public void SetFoV(float fov)
    {
        this.fov = fov;
        UpdateRays();
    }

    /// <summary>Sets the direction of a field of view that isn't a full circle. Must be called again after <see cref="SetFoV"/>.</summary>
    public void SetAimDirection(Vector2 aimDirection)
    {
        float middle = float.RadiansToDegrees(MathF.Atan2(aimDirection.Y, aimDirection.X));
        // The first ray is at the greatest angle.
        startingAngle = middle + fov / 2;
        UpdateRays();
    }

    /// <summary>Calculates the directions of the rays, and makes room for the points of the outline.</summary>
    void UpdateRays()
    {
        for (int ray = 0; ray <= kRays; ray++)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(startingAngle - fov * ray / kRays));
            mDirections[ray] = new(cos, sin);
        }
        // In a full circle, the last ray is the same as the first and gives no point. A partial circle also has a point at the eyes.
        mPoints = new Vector2[IsFullCircle ? kRays : mDirections.Length + 1];
    }

    /// <summary>Lets the local player see everything from now on, without walls and darkness. Called for ghosts and spectators.</summary>
    public void SetLayerNothing()
    {
        mSeesAll = true;
        mMap.Darkness = 0;
        mSight.Points = [];
    }

    public bool Sees(Vector2 place)
    {
        if (mSeesAll || Eyes is not { } eyes) return true;
        if (Vector2.Distance(place, eyes) > Reach || !IsInAngle(place - eyes)) return false;
        bool isBehindWall = CurrentWalls?.CanSee(eyes, place) == false;
        if (isBehindWall) return false;
        bool isBehindDoor = PrisonDoor.Cut(eyes, place) != place;
        return !isBehindDoor;
    }

    bool IsInAngle(Vector2 way)
    {
        if (IsFullCircle) return true;
        var middle = mDirections[kRays / 2];
        float minAlignment = MathF.Cos(float.DegreesToRadians(fov / 2));
        return Vector2.Dot(Vector2.Normalize(way), middle) >= minAlignment;
    }

    protected override void OnFrame()
    {
        if (viewDistanceTo == viewDistance) return;
        float step = kChangeSpeed * Clock.Delta;
        if (viewDistanceTo > viewDistance && bRangeInc) viewDistance = MathF.Min(viewDistanceTo, viewDistance + step);
        else if (viewDistanceTo < viewDistance && bRangeDec) viewDistance = MathF.Max(viewDistanceTo, viewDistance - step);
        else viewDistance = viewDistanceTo;
    }

    protected override void OnLateFrame()
    {
        if (mSeesAll || Eyes is not { } eyes || CurrentWalls is not { } walls) return;
        float reach = Reach;
        // In a full circle, the last direction is the same as the first, so it isn't needed.
        int rays = IsFullCircle ? kRays : kRays + 1;
        if (!IsFullCircle) mPoints[rays] = eyes;
        for (int ray = 0; ray < rays; ray++)
        {
            var end = eyes + mDirections[ray] * reach;
            var hit = PrisonDoor.Cut(eyes, walls.Reach(eyes, end));
            mPoints[ray] = hit == end ? end : hit + mDirections[ray] * kIntoWall;
        }
        mSight.Points = mPoints;
        mSight.Eyes = eyes;
    }
}
