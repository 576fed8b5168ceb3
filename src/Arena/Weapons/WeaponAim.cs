using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Aims a weapon by a joystick, the mouse, a script or messages from another client.</summary>
public class WeaponAim : Component
{
    const float kFullTurn = 360f;
    /// <summary>Height of the top of a character's hat above the collider that shots hit, in units.</summary>
    const float kHatHeight = 1.7f;

    static readonly Collider[] sFound = new Collider[8];

    readonly StickAim mStick = new();
    Weapon? mWeapon;
    MapView? mMap;

    public AimControl Control { get; set; } = AimControl.SecondaryMovement;
    public RotationMode RotationMode { get; set; }
    /// <summary>
    /// Turning speed in degrees per second; 0 for at once. With <see cref="AimControl.SecondaryMovement"/> the <see cref="WeaponHandler"/> sets the speed.
    /// </summary>
    public float RotationSpeed { get; set; }
    public float MinimumAngle { get; set; } = -180;
    public float MaximumAngle { get; set; } = 180;
    /// <summary>Direction in which the weapon should point. With <c>Script</c> and <c>External</c> the game sets it.</summary>
    public Vector2 CurrentAim { get; set; }
    /// <summary>Direction in which the weapon points, with a length of 1.</summary>
    public Vector2 Direction { get; set; } = Vector2.UnitX;
    public bool FacesRight { get; set; } = true;

    MapView? Map
    {
        get
        {
            if (!mMap.IsAlive()) mMap = Scenes.Find<MapView>();
            return mMap;
        }
    }

    internal bool Aims => Control != AimControl.Off && CurrentAim != Vector2.Zero;

    /// <summary>Turns the weapon to <see cref="CurrentAim"/> at once.</summary>
    public void Recompute()
    {
        if (CurrentAim == Vector2.Zero) return;
        Direction = Restrict(Vector2.Normalize(CurrentAim));
        Show();
    }

    protected override void OnCreated() => mWeapon = Node.GetAbove<Weapon>();

    protected override void OnFrame() => Follow();

    /// <summary>Turns the weapon as its <see cref="Control"/> says. Also called before a shot, which would otherwise use the aim of the last frame.</summary>
    internal void Follow()
    {
        if (Control == AimControl.External) return;
        // Only the aim joystick has aim assist and its own turning speed.
        if (Control == AimControl.SecondaryMovement && mWeapon is { Handler: { } hand }) FollowAimJoystick(mWeapon, hand);
        else FollowDirectly();
    }

    void FollowAimJoystick(Weapon weapon, WeaponHandler hand)
    {
        if (AimOfInput() is { } aim) CurrentAim = StickAim.Bend(aim, weapon, hand);
        if (CurrentAim == Vector2.Zero)
        {
            mStick.LetGo();
            return;
        }
        var wanted = Restrict(Vector2.Normalize(CurrentAim));
        float speed = mStick.Accelerate(hand, isThere: Direction == wanted);
        Turn(wanted, speed);
    }

    void FollowDirectly()
    {
        mStick.LetGo();
        if (AimOfInput() is { } aim) CurrentAim = aim;
        if (CurrentAim == Vector2.Zero) return;
        var wanted = Restrict(Vector2.Normalize(CurrentAim));
        Turn(wanted, RotationSpeed);
    }

    /// <summary>Turns the weapon for this frame.</summary>
    /// <param name="speed">Turning speed in degrees per second; 0 to turn at once.</param>
    void Turn(Vector2 wanted, float speed)
    {
        Direction = speed <= 0 ? wanted : TurnTowards(wanted, maxTurn: speed * Clock.Delta);
        Show();
    }

    /// <summary>Returns the direction after a turn towards the wanted one, the shorter way round.</summary>
    /// <param name="maxTurn">Greatest angle of the turn, in degrees.</param>
    Vector2 TurnTowards(Vector2 wanted, float maxTurn)
    {
        float from = AngleOf(Direction);
        float to = AngleOf(wanted);
        float shorterTurn = MathF.IEEERemainder(to - from, kFullTurn);
        if (MathF.Abs(shorterTurn) <= maxTurn) return wanted;
        return Vector2.UnitX.Turned(from + MathF.CopySign(maxTurn, shorterTurn));
    }

    /// <summary>Aim that the player's input asks for; null to keep the current one.</summary>
    Vector2? AimOfInput()
    {
        var input = mWeapon?.Owner?.Input;
        switch (Control)
        {
            case AimControl.Mouse:
                return Camera.Main is { } camera ? AimAtFeet(camera.ToWorld(Pointer.Main.Position) - Node.WorldPosition) : Vector2.Zero;
            case AimControl.PrimaryMovement when input.IsAlive():
                return input.PrimaryMovement;
            case AimControl.SecondaryMovement when input.IsAlive():
                return input.SecondaryMovement;
            case AimControl.SecondaryThenPrimaryMovement when input.IsAlive():
                return input.SecondaryMovement != Vector2.Zero ? input.SecondaryMovement : input.PrimaryMovement;
            default:
                return null;
        }
    }

    /// <summary>Corrects the aim of the mouse, so that a player who points at a character's face hits that character, not the ground behind.</summary>
    Vector2 AimAtFeet(Vector2 aim)
    {
        if (mWeapon?.Owner is not { } owner) return aim;
        var pointer = Node.WorldPosition + aim;
        var feet = owner.Node.WorldPosition;
        // Shots are drawn at the height of the weapon, but they fly along the ground, from the owner's feet. So a shot at the pointer hits what stands here.
        var target = feet + aim;
        float targetY = target.Y;
        // A character whose face or hat is at the pointer stands somewhat below the target.
        var below = new Box(target.X, target.Y - kHatHeight, Width: 0.01f, Height: kHatHeight);
        foreach (var found in Physics.Find(below, sFound, mWeapon.HitLayers))
        {
            if (found.Node.GetAbove<Character>() is not { } who || who == owner) continue;
            // The aim must not reveal characters that the player can't see.
            if (!IsSeen(who, pointer)) continue;
            targetY = MathF.Min(targetY, who.Node.WorldPosition.Y);
        }
        return aim with { Y = targetY - feet.Y };
    }

    /// <summary>Whether the player can see a character at the pointer: it is neither invisible nor behind leaves.</summary>
    bool IsSeen(Character who, Vector2 pointer)
    {
        bool isInvisible = who.Animator?.Node.Get<Skeleton>() is { Alpha: 0 };
        if (isInvisible) return false;
        bool isBehindLeaves = who.IsHidden && Map?.HasLeavesBefore(pointer, who.Node.WorldPosition) == true;
        return !isBehindLeaves;
    }

    Vector2 Restrict(Vector2 direction)
    {
        bool isLimited = MinimumAngle > -180 || MaximumAngle < 180;
        if (!isLimited && RotationMode == RotationMode.Free) return direction;
        var angle = AngleOf(direction);
        if (isLimited) angle = Math.Clamp(angle, MinimumAngle, MaximumAngle);
        var step = RotationMode switch { RotationMode.Two => 180, RotationMode.Four => 90, RotationMode.Eight => 45, _ => 0 };
        if (step > 0) angle = MathF.Round(angle / step) * step;
        return Vector2.UnitX.Turned(angle);
    }

    void Show()
    {
        // A weapon that points almost straight up or down keeps its side, or it would flip back and forth.
        if (MathF.Abs(Direction.X) > 0.05f) FacesRight = Direction.X > 0;
        // A weapon that points to the left is mirrored. Otherwise it would be upside down.
        Node.Scale = new(FacesRight ? 1 : -1, 1);
        Node.Angle = AngleOf(FacesRight ? Direction : -Direction);
        if (mWeapon is not null) mWeapon.FacesRight = FacesRight;
    }

    static float AngleOf(Vector2 way) => MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
}
