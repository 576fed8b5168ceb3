using Maps;

namespace Client;

/// <summary>What I see from where I stand: up to a distance, and not through walls.</summary>
public sealed class FieldOfView : Component
{
    const int kRays = 180;

    /// <summary>A wall's top is still seen.</summary>
    const float kIntoWall = 0.3f, kChange = 5, kEverything = 60, kAllRound = 360;

    [Field] Sight mSight = null!;
    [Field] MapView mMap = null!;

    readonly Vector2[] mWays = new Vector2[kRays + 1];
    Vector2[] mPoints = [];
    Vector2? origin;
    float fov = kAllRound, startingAngle, viewDistance, viewDistanceTo;
    bool bRangeInc, bRangeDec, mSeesAll;

    /// <summary>Of another map in which I am for a while.</summary>
    public Obstacles? Walls { get; set; }

    /// <summary>Through a camera that hangs there.</summary>
    public Vector2? Place { get; set; }

    static GameManager Game => GameManager.GetInstance();

    /// <summary>In the pipes there is nothing to see.</summary>
    static bool IsShut => VentManager.Instance is { ignoreVentAction: true };

    Vector2? Eyes => Place ?? origin;

    float Reach => IsShut ? kIntoWall : MathF.Min(viewDistance, kEverything);

    protected override void OnCreated() => TurnRays();

    protected override void OnFirstFrame() => InitializeFieldOfViewValues();

    void InitializeFieldOfViewValues() => viewDistance = viewDistanceTo = Game.PlayerVision * (1 + GetVisionMultipler());

    /// <summary>How much farther I see by my pet, as a share.</summary>
    static float GetVisionMultipler()
    {
        if (Game.GameData.GetMyPlayer() is not { IsAlive: true, IsSpectator: false } me || Game.PlayerPetManager is not { } pets) return 0;
        return pets.GetPetPowerUpBasedOnType(me.IsDevil ? PetPowerType.DevilVision : PetPowerType.PumbleVision, pets.GetPet(me.Avatar?.Pet), Game.Mode);
    }

    /// <summary>Where the eyes are that look.</summary>
    public void SetOrigin(Vector2 origin) => this.origin = origin;

    /// <summary>Slowly where the change is allowed, else at once.</summary>
    public void SetViewDistance(float viewDistance, bool rangeInc, bool rangeDec) =>
        (viewDistanceTo, bRangeInc, bRangeDec) = (viewDistance * (1 + GetVisionMultipler()), rangeInc, rangeDec);

    /// <summary>So many degrees at once.</summary>
    public void SetFoV(float fov)
    {
        this.fov = fov;
        TurnRays();
    }

    /// <summary>To that side, for eyes that don't see all round.</summary>
    public void SetAimDirection(Vector2 aimDirection)
    {
        startingAngle = float.RadiansToDegrees(MathF.Atan2(aimDirection.Y, aimDirection.X)) + fov / 2;
        TurnRays();
    }

    /// <summary>A part of the round also has its corner in the eyes.</summary>
    void TurnRays()
    {
        for (int ray = 0; ray <= kRays; ray++)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(startingAngle - fov * ray / kRays));
            mWays[ray] = new(cos, sin);
        }
        mPoints = new Vector2[fov < kAllRound ? kRays + 2 : kRays];
    }

    /// <summary>Ghosts look through walls, and there is no dark for them.</summary>
    public void SetLayerNothing()
    {
        mSeesAll = true;
        mMap.Darkness = 0;
        mSight.Points = [];
    }

    public bool Sees(Vector2 place) => mSeesAll || Eyes is not { } eyes
        || (Vector2.Distance(place, eyes) <= Reach && LooksTo(place - eyes)
            && ((Walls ?? mMap.Layout?.Obstacles)?.CanSee(eyes, place) ?? true) && PrisonDoor.Cut(eyes, place) == place);

    bool LooksTo(Vector2 way) => fov >= kAllRound
        || Vector2.Dot(Vector2.Normalize(way), mWays[kRays / 2]) >= MathF.Cos(float.DegreesToRadians(fov / 2));

    protected override void OnFrame()
    {
        if (viewDistanceTo == viewDistance) return;
        float step = kChange * Clock.Delta;
        if (viewDistanceTo > viewDistance && bRangeInc) viewDistance = MathF.Min(viewDistanceTo, viewDistance + step);
        else if (viewDistanceTo < viewDistance && bRangeDec) viewDistance = MathF.Max(viewDistanceTo, viewDistance - step);
        else viewDistance = viewDistanceTo;
    }

    protected override void OnLateFrame()
    {
        if (mSeesAll || Eyes is not { } eyes || (Walls ?? mMap.Layout?.Obstacles) is not { } walls) return;
        float reach = Reach;
        int rays = Math.Min(mPoints.Length, kRays + 1);
        if (rays < mPoints.Length) mPoints[rays] = eyes;
        for (int ray = 0; ray < rays; ray++)
        {
            var end = eyes + mWays[ray] * reach;
            var hit = PrisonDoor.Cut(eyes, walls.Reach(eyes, end));
            mPoints[ray] = hit == end ? end : hit + mWays[ray] * kIntoWall;
        }
        mSight.Points = mPoints;
        mSight.Eyes = eyes;
    }
}
