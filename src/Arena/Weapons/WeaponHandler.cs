using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Lets a character hold and use a weapon.</summary>
public class WeaponHandler : Ability
{
    const int kArmsTrack = 1, kShotTrack = 2;
    const float kLaserStart = 0.7f, kMinLaserLength = 0.3f;
    const string kAimOfGun = "aim_path_primary", kReload = "reload";

    static readonly Layers sWalls = Layers.Of("World");

    Skeleton? mSkeleton;
    Line? mLaser;
    WeaponAim? mAim;
    /// <summary>Root of the nodes that the weapon's template has created. The weapon may be only a part of them.</summary>
    Node? mWeaponRoot;

    public Weapon? CurrentWeapon { get; private set; }
    public Template? InitialWeapon { get; set; }
    /// <summary>Parent node of the weapon, at the height of the shoulder.</summary>
    public Node? Attachment { get; set; }
    public Action? WeaponChanged { get; set; }
    /// <summary>Called with a weapon's id and the rounds left for it, in magazine and stock.</summary>
    public Action<string, int>? AmmoUpdated { get; set; }

    public bool Laser { get; set; }
    /// <summary>If true, bends the aim of a joystick to a character that it nearly hits.</summary>
    public bool AimAssist { get; set; }
    /// <summary>Greatest angle between the aim and a character at which the aim bends, in degrees.</summary>
    public float AssistAngle { get; set; } = 8;
    /// <summary>How far the joystick must be pushed before the aim bends, from 0 to 1.</summary>
    public float AssistMinSensitivity { get; set; } = 0.3f;
    /// <summary>Turning speed of the aim in degrees per second; 0 for at once.</summary>
    public float AimRotationSpeed { get; set; }
    public float AimSensitivity { get; set; } = 1;
    /// <summary>Turning speed that the aim gains each second, in degrees per second; 0 for full speed at once.</summary>
    public float AimAcceleration { get; set; }

    internal bool IsShooting => CurrentWeapon.IsAlive() && CurrentWeapon.IsBusy;
    /// <summary>Whether the character is aiming.</summary>
    internal bool Aims => mAim.IsAlive() && mAim.Aims;
    internal Vector2 Direction => mAim.IsAlive() ? mAim.Direction : Vector2.Zero;

    public override void Initialization()
    {
        mSkeleton = Character.Node.GetBelow<Skeleton>(includeInactive: true);
        if (CurrentWeapon is null && InitialWeapon is not null) ChangeWeapon(InitialWeapon, InitialWeapon.Name);
    }

    /// <summary>Replaces the current weapon; null for none.</summary>
    public void ChangeWeapon(Template? weapon, string id)
    {
        ShootStop();
        var oldRoot = mWeaponRoot;
        var oldShots = CurrentWeapon.IsAlive() ? CurrentWeapon.Projectiles : null;
        mWeaponRoot = null;
        CurrentWeapon = null;
        mAim = null;
        if (weapon is not null)
        {
            mWeaponRoot = weapon.Make(Attachment ?? Node);
            CurrentWeapon = mWeaponRoot.GetBelow<Weapon>(includeInactive: true);
            if (CurrentWeapon is not null)
            {
                CurrentWeapon.WeaponId = id;
                CurrentWeapon.AttachTo(this);
                mAim = CurrentWeapon.Node.GetBelow<WeaponAim>(includeInactive: true);
                // If both weapons shoot the same, the new one reuses the shots of the old one.
                if (oldShots.IsAlive()) CurrentWeapon.Projectiles?.Inherit(oldShots);
            }
        }
        if (oldRoot.IsAlive()) oldRoot.Destroy();
        Safely.Call(WeaponChanged);
    }

    /// <summary>Fires one shot or burst if the weapon is ready. An empty weapon is reloaded instead, if there are rounds left.</summary>
    public void ShootStart()
    {
        if (!AbilityAuthorized || !CurrentWeapon.IsAlive()) return;
        bool hasBegun = CurrentWeapon.Begin();
        if (hasBegun && StartFeedback.IsAlive()) StartFeedback.Play(CurrentWeapon.Node.WorldPosition);
    }

    /// <summary>Stops shooting. The rest of a burst isn't shot, though its rounds are used up.</summary>
    public void ShootStop()
    {
        if (!CurrentWeapon.IsAlive() || !CurrentWeapon.IsBusy) return;
        CurrentWeapon.StopShooting();
        if (StopFeedback.IsAlive()) StopFeedback.Play(CurrentWeapon.Node.WorldPosition);
    }

    public void Reload()
    {
        if (CurrentWeapon.IsAlive()) CurrentWeapon.StartReload();
    }

    /// <summary>Turns a cone of vision in the direction of the weapon.</summary>
    public void Align(ConeOfVision cone)
    {
        if (Direction != Vector2.Zero) cone.Direction = Direction;
    }

    public override void ResetAbility()
    {
        ShootStop();
        if (CurrentWeapon.IsAlive()) CurrentWeapon.Refill();
    }

    internal void ShowShot()
    {
        if (mSkeleton.IsAlive()) mSkeleton.Play(kShotTrack, "shoot", loop: false);
    }

    internal void ReportAmmo(Weapon weapon) => Safely.Call(AmmoUpdated, weapon.WeaponId, weapon.AmmoLoaded + weapon.AmmoAvailable);

    public override void ProcessAbility() => ShowLaser();

    public override void UpdateAnimator()
    {
        if (!mSkeleton.IsAlive()) return;
        ShowReload(mSkeleton);
        if (!Aims || !AbilityAuthorized)
        {
            mSkeleton.Aim(kAimOfGun, angle: null);
            return;
        }
        // The angle is relative to the side to which the character looks.
        mSkeleton.Aim(kAimOfGun, MathF.Atan2(Direction.Y, MathF.Abs(Direction.X)) * 180 / MathF.PI);
    }

    /// <summary>Shows the arms reloading while the weapon reloads, unless the arms are busy, for example with a grenade.</summary>
    void ShowReload(Skeleton figure)
    {
        var arms = figure.Playing(kArmsTrack);
        if (!AbilityAuthorized || !CurrentWeapon.IsAlive() || CurrentWeapon.State != WeaponState.Reload)
        {
            if (arms?.Clip == kReload) figure.Clear(kArmsTrack);
            return;
        }
        arms ??= figure.Play(kArmsTrack, kReload, loop: false);
        if (arms.Clip == kReload) arms.Time = arms.Length * CurrentWeapon.ReloadShare;
    }

    void ShowLaser()
    {
        var shown = Laser && Aims && AbilityAuthorized && CurrentWeapon.IsAlive() && CurrentWeapon.LaserDistance > 0;
        if (!shown)
        {
            if (mLaser.IsAlive()) mLaser.Node.Active = false;
            return;
        }
        if (!mLaser.IsAlive())
        {
            mLaser = new Node("Laser", Character.Node).Add<Line>();
            mLaser.SortLayer = "Marks";
            mLaser.Width = 0.22f;
        }
        var length = CurrentWeapon!.LaserDistance;
        if (Physics.Ray(Character.Node.WorldPosition, Direction * length, sWalls) is { } hit) length = hit.Distance;
        mLaser.Node.Active = length > kLaserStart + kMinLaserLength;
        // An enlarged character doesn't shoot farther.
        mLaser.Node.Scale = Vector2.One / Character.Node.WorldScale;
        mLaser.Colors = CurrentWeapon.LaserColors;
        if (mLaser.Points.Count != 2) mLaser.Points = [default, default];
        mLaser.Points[0] = Direction * kLaserStart;
        mLaser.Points[1] = Direction * length;
    }
}
