using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Holds a weapon and pulls its trigger.</summary>
public class WeaponHandler : Ability
{
    const int kArmsTrack = 1, kShotTrack = 2;
    const float kLaserBegins = 0.7f;
    const string kAimOfGun = "aim_path_primary", kReload = "reload";

    static readonly Layers sWalls = Layers.Of("World");

    Skeleton? mSkeleton;
    Line? mLaser;
    WeaponAim? mAim;
    /// <summary>All that its template made, of which the weapon may be only a part.</summary>
    Node? mHeld;

    public Weapon? CurrentWeapon { get; private set; }
    public Template? InitialWeapon { get; set; }
    /// <summary>Where the weapon hangs: at the height of the shoulder.</summary>
    public Node? Attachment { get; set; }
    public Action? WeaponChanged { get; set => field = Safely.Set(field, value); }
    /// <summary>The weapon's id with what is left for it, loaded and in stock.</summary>
    public Action<string, int>? AmmoUpdated { get; set => field = Safely.Set(field, value); }

    public bool Laser { get; set; }
    /// <summary>Bends the aim to whom it nearly hits.</summary>
    public bool AimAssist { get; set; }
    public float AssistAngle { get; set; } = 8;
    /// <summary>How far the stick must be out before the aim bends.</summary>
    public float AssistMinSensitivity { get; set; } = 0.3f;
    /// <summary>Degrees a second; 0: at once.</summary>
    public float AimRotationSpeed { get; set; }
    public float AimSensitivity { get; set; } = 1;
    public float AimAcceleration { get; set; }

    internal bool IsShooting => CurrentWeapon.IsAlive() && CurrentWeapon.IsBusy;
    /// <summary>Does he point anywhere?</summary>
    internal bool Aims => mAim.IsAlive() && mAim.Aims;
    internal Vector2 Direction => mAim.IsAlive() ? mAim.Direction : Vector2.Zero;

    public override void Initialization()
    {
        mSkeleton = Character.Node.GetBelow<Skeleton>(inactive: true);
        if (CurrentWeapon is null && InitialWeapon is not null) ChangeWeapon(InitialWeapon, InitialWeapon.Name);
    }

    /// <summary>Takes another weapon in hand; null: none.</summary>
    public void ChangeWeapon(Template? weapon, string id)
    {
        ShootStop();
        var (before, shots) = (mHeld, CurrentWeapon.IsAlive() ? CurrentWeapon.Projectiles : null);
        (mHeld, CurrentWeapon, mAim) = (null, null, null);
        if (weapon is not null)
        {
            mHeld = weapon.Make(Attachment ?? Node);
            CurrentWeapon = mHeld.GetBelow<Weapon>(inactive: true);
            if (CurrentWeapon is not null)
            {
                CurrentWeapon.WeaponId = id;
                CurrentWeapon.Belong(this);
                mAim = CurrentWeapon.Node.GetBelow<WeaponAim>(inactive: true);
                if (shots.IsAlive()) CurrentWeapon.Projectiles?.Inherit(shots);
            }
        }
        if (before.IsAlive()) before.Destroy();
        Safely.Call(WeaponChanged);
    }

    /// <summary>One shot, if the weapon is ready.</summary>
    public void ShootStart()
    {
        if (!AbilityAuthorized || !CurrentWeapon.IsAlive()) return;
        if (CurrentWeapon.Begin() && StartFeedback.IsAlive()) StartFeedback.Play(CurrentWeapon.Node.WorldPosition);
    }

    /// <summary>What is left of a burst stays in the weapon.</summary>
    public void ShootStop()
    {
        if (!CurrentWeapon.IsAlive() || !CurrentWeapon.IsBusy) return;
        CurrentWeapon.Cease();
        if (StopFeedback.IsAlive()) StopFeedback.Play(CurrentWeapon.Node.WorldPosition);
    }

    public void Reload()
    {
        if (CurrentWeapon.IsAlive()) CurrentWeapon.StartReload();
    }

    /// <summary>Turns a cone of vision to where the weapon points.</summary>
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
        if (mSkeleton.IsAlive()) mSkeleton.Play(kShotTrack, "shoot", false);
    }

    internal void TellAmmo(Weapon weapon) => Safely.Call(AmmoUpdated, weapon.WeaponId, weapon.AmmoLoaded + weapon.AmmoAvailable);

    public override void ProcessAbility() => ShowLaser();

    public override void UpdateAnimator()
    {
        if (!mSkeleton.IsAlive()) return;
        ShowReload(mSkeleton);
        if (!Aims || !AbilityAuthorized)
        {
            mSkeleton.Aim(kAimOfGun, null);
            return;
        }
        // seen from the side he looks to
        mSkeleton.Aim(kAimOfGun, MathF.Atan2(Direction.Y, MathF.Abs(Direction.X)) * 180 / MathF.PI);
    }

    /// <summary>His arms take as long as the weapon does, unless they hold a grenade meanwhile.</summary>
    void ShowReload(Skeleton figure)
    {
        var arms = figure.Playing(kArmsTrack);
        if (!AbilityAuthorized || !CurrentWeapon.IsAlive() || CurrentWeapon.State != WeaponState.Reload)
        {
            if (arms?.Clip == kReload) figure.Clear(kArmsTrack);
            return;
        }
        arms ??= figure.Play(kArmsTrack, kReload, false);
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
            (mLaser.SortLayer, mLaser.Width) = ("Marks", 0.22f);
        }
        var length = CurrentWeapon!.LaserDistance;
        if (Physics.Ray(Character.Node.WorldPosition, Direction * length, sWalls) is { } hit) length = hit.Distance;
        mLaser.Node.Active = length > kLaserBegins + 0.3f;
        // a giant shoots no farther
        mLaser.Node.Scale = Vector2.One / Character.Node.WorldScale;
        mLaser.Colors = CurrentWeapon.LaserColors;
        if (mLaser.Points.Count != 2) mLaser.Points = [default, default];
        (mLaser.Points[0], mLaser.Points[1]) = (Direction * kLaserBegins, Direction * length);
    }
}
