using System.Numerics;
using Engine;

namespace Arena;

/// <summary>A weapon that shoots projectiles.</summary>
public class Weapon : Component
{
    const float kPointBlankReach = 0.4f, kReachWithoutMuzzle = 0.5f, kGapBeforeWall = 0.05f;
    const int kMaxStatesPerFrame = 16;

    readonly Collider[] mNear = new Collider[1];
    WeaponHandler? mHandler;
    WeaponAim? mAim;
    /// <summary>Seconds until the current state is over. Below zero if the state has ended between two frames.</summary>
    float mTimeLeft;
    /// <summary>Seconds that the current quick reload has taken so far.</summary>
    float mQuickReloadElapsed;
    int mShotsLeft;

    public string WeaponId { get; set; } = "";
    public string OwnerId { get; set; } = "";
    /// <summary>True if this client decides about the shots, false if it replays those of another client.</summary>
    public bool IsOwner { get; set; } = true;
    public bool FacesRight { get; set; } = true;
    public Character? Owner { get; private set; }
    public WeaponState State { get; private set; }
    public float LaserDistance { get; set; } = 9;
    public Gradient LaserColors { get; set; } = Gradient.Parse("0 #FFFFFF; 1 #FFFFFF / 0 0.35; 1 0.05")!;

    public float DelayBeforeUse { get; set; }
    public float TimeBetweenUses { get; set; } = 0.3f;
    public int BurstLength { get; set; } = 1;
    public float BurstTimeBetweenShots { get; set; } = 0.1f;
    public int ProjectilesPerShot { get; set; } = 1;
    /// <summary>Greatest angle to either side, in degrees. Projectiles form an even fan or, with <see cref="RandomSpread"/>, fly anywhere in it.</summary>
    public float Spread { get; set; }
    public bool RandomSpread { get; set; }
    /// <summary>Speed with which a shot pushes the shooter back, in units per second.</summary>
    public float RecoilForce { get; set; }

    public int MagazineSize { get; set; } = 12;
    public int AmmoPerShot { get; set; } = 1;
    public int AmmoLoaded { get; set; } = 12;
    /// <summary>Rounds in stock, without those in the magazine.</summary>
    public int AmmoAvailable { get; set; }
    /// <summary>If true, the stock is never used up. The magazine still has to be reloaded.</summary>
    public bool InfiniteAmmo { get; set; } = true;
    public float ReloadTime { get; set; } = 1.5f;
    /// <summary>If true, the weapon reloads by itself while it isn't used: the rounds for one shot or burst at a time.</summary>
    public bool QuickReload { get; set; }
    /// <summary>Seconds in which a quick reload adds the rounds for one shot or burst.</summary>
    public float QuickReloadTime { get; set; } = 0.6f;

    public Pool? Projectiles { get; set; }
    /// <summary>Node at the muzzle.</summary>
    public Node? SpawnHolder { get; set; }
    /// <summary>Speed of the projectiles in units per second.</summary>
    public float BulletSpeed { get; set; } = 18;
    public float BulletLifetime { get; set; } = 0.6f;
    public Layers HitLayers { get; set; } = Layers.Of("World", "Player", "Enemies");
    public Color BulletColor { get; set; } = Color.White;

    /// <summary>Called when a shot or burst begins.</summary>
    public Action? Used { get; set; }

    internal WeaponHandler? Handler => mHandler;
    /// <summary>True during a shot or burst and the pause after it.</summary>
    public bool IsBusy => State is WeaponState.Start or WeaponState.DelayBeforeUse or WeaponState.Use or WeaponState.BetweenUses;
    /// <summary>Rounds needed for one shot or burst.</summary>
    internal int RoundsPerUse => AmmoPerShot * Math.Max(1, BurstLength);
    /// <summary>Share of the current reload that is done, from 0 to 1.</summary>
    internal float ReloadShare => 1 - mTimeLeft / MathF.Max(0.01f, ReloadTime);
    internal float Range => BulletSpeed * BulletLifetime;

    /// <summary>Fires one shot or burst without using up ammunition.</summary>
    public void Fire() => Start(Math.Max(1, BurstLength));

    /// <summary>Loads the rounds into the magazine. Those that don't fit go into the stock, unless that is infinite.</summary>
    public void SetAmmo(int rounds)
    {
        AmmoLoaded = Math.Min(rounds, MagazineSize);
        AmmoAvailable = InfiniteAmmo ? 0 : rounds - AmmoLoaded;
        mHandler?.ReportAmmo(this);
    }

    /// <summary>Prepares one projectile and activates it if wanted. Returns null if none is free.</summary>
    public virtual Node? SpawnProjectile(Vector2 spawnPosition, int projectileIndex, int totalProjectiles, bool triggerObjectActivation)
    {
        if (!Projectiles.IsAlive() || Projectiles.Take() is not { } node) return null;
        node.WorldPosition = spawnPosition;
        if (node.Get<Projectile>() is { } projectile)
        {
            projectile.OwnerId = OwnerId;
            projectile.Shooter = Owner?.Node;
            projectile.WeaponId = WeaponId;
            projectile.Direction = Direction.Turned(AngleOf(projectileIndex, totalProjectiles));
            projectile.Speed = BulletSpeed;
            projectile.Lifetime = BulletLifetime;
            projectile.Height = Height;
            if (projectile.Look.IsAlive()) projectile.Look.Color = BulletColor;
        }
        // If the weapon names no layers, the projectile keeps its own.
        if (node.Get<DamageOnTouch>() is { } damage && HitLayers != default) damage.Targets = HitLayers;
        if (triggerObjectActivation) node.Active = true;
        return node;
    }

    internal void AttachTo(WeaponHandler handler)
    {
        mHandler = handler;
        Owner = handler.Character;
        if (OwnerId == "") OwnerId = Owner.PlayerId;
        mAim = Node.GetBelow<WeaponAim>(includeInactive: true);
    }

    /// <summary>Shoots if the weapon is ready. If it is empty, tries to reload instead. Returns whether it shoots.</summary>
    internal bool Begin()
    {
        // An empty weapon may have got new rounds without a reload.
        bool wasEmpty = State is WeaponState.ReloadNeeded or WeaponState.OutOfAmmo;
        if (wasEmpty && AmmoLoaded >= AmmoPerShot) State = WeaponState.Idle;
        if (State != WeaponState.Idle) return false;
        var loadedShots = AmmoPerShot > 0 ? AmmoLoaded / AmmoPerShot : int.MaxValue;
        var shots = Math.Min(Math.Max(1, BurstLength), loadedShots);
        if (shots == 0)
        {
            StartReload();
            return false;
        }
        if (mAim.IsAlive()) mAim.Follow(); // Otherwise the shot would use the aim of the last frame.
        AmmoLoaded -= shots * AmmoPerShot;
        mHandler?.ReportAmmo(this);
        Start(shots);
        return true;
    }

    internal void StopShooting()
    {
        mShotsLeft = 0;
        if (State is WeaponState.Start or WeaponState.DelayBeforeUse) State = WeaponState.Idle;
    }

    internal void StartReload()
    {
        if (State is WeaponState.ReloadStart or WeaponState.Reload || AmmoLoaded >= MagazineSize) return;
        if (!InfiniteAmmo && AmmoAvailable <= 0)
        {
            if (AmmoLoaded < AmmoPerShot) State = WeaponState.OutOfAmmo;
            return;
        }
        mShotsLeft = 0;
        State = WeaponState.ReloadStart;
    }

    internal void Refill()
    {
        State = WeaponState.Idle;
        AmmoLoaded = MagazineSize;
        mQuickReloadElapsed = 0;
        mHandler?.ReportAmmo(this);
    }

    protected override void OnFrame()
    {
        AdvanceState(Clock.Delta);
        ReloadQuickly(Clock.Delta);
    }

    void Start(int shots)
    {
        mShotsLeft = shots;
        mQuickReloadElapsed = 0;
        mTimeLeft = DelayBeforeUse;
        State = WeaponState.Start;
        Safely.Call(Used);
    }

    /// <summary>Advances the state of the weapon, through several states if they take no time.</summary>
    void AdvanceState(float time)
    {
        mTimeLeft -= time;
        for (int steps = 0; steps < kMaxStatesPerFrame; steps++)
            if (!TakeStep()) return;
    }

    /// <summary>Does what is due in the current state. Returns false if the weapon then has to wait for the next frame.</summary>
    bool TakeStep()
    {
        bool isDue = mTimeLeft <= 0;
        switch (State)
        {
            case WeaponState.Start:
                State = WeaponState.DelayBeforeUse;
                return true;
            case WeaponState.DelayBeforeUse when isDue:
                State = WeaponState.Use;
                // The first shot is never counted as late. The pauses after it begin now.
                mTimeLeft = 0;
                return true;
            case WeaponState.Use when isDue && mShotsLeft > 0:
                mShotsLeft--;
                Shoot();
                // Pauses are added to the time left, which may be below zero. So late frames don't make a burst longer.
                if (mShotsLeft > 0) mTimeLeft += BurstTimeBetweenShots;
                return true;
            case WeaponState.Use when isDue:
                State = WeaponState.BetweenUses;
                mTimeLeft += TimeBetweenUses;
                return true;
            case WeaponState.BetweenUses when isDue:
                bool mustReload = AmmoLoaded < AmmoPerShot && !QuickReload && IsOwner;
                State = mustReload ? WeaponState.ReloadNeeded : WeaponState.Idle;
                return true;
            case WeaponState.ReloadNeeded:
                StartReload();
                // StartReload does nothing if the magazine is already full.
                return State != WeaponState.ReloadNeeded;
            case WeaponState.ReloadStart:
                mTimeLeft = ReloadTime;
                State = WeaponState.Reload;
                return false; // The new state lasts for at least one frame, so that other components can see that the weapon reloads.
            case WeaponState.Reload when isDue:
                Load(MagazineSize - AmmoLoaded);
                State = WeaponState.ReloadStop;
                return false;
            case WeaponState.ReloadStop:
                State = WeaponState.Idle;
                return false;
            default:
                return false;
        }
    }

    void ReloadQuickly(float time)
    {
        if (!QuickReload || State != WeaponState.Idle || AmmoLoaded >= MagazineSize)
        {
            mQuickReloadElapsed = 0;
            return;
        }
        mQuickReloadElapsed += time;
        if (mQuickReloadElapsed < QuickReloadTime) return;
        mQuickReloadElapsed -= QuickReloadTime;
        Load(Math.Min(RoundsPerUse, MagazineSize - AmmoLoaded));
    }

    void Load(int rounds)
    {
        if (!InfiniteAmmo)
        {
            rounds = Math.Min(rounds, AmmoAvailable);
            AmmoAvailable -= rounds;
        }
        if (rounds <= 0) return;
        AmmoLoaded += rounds;
        mHandler?.ReportAmmo(this);
    }

    void Shoot()
    {
        var start = GroundBelowMuzzle();
        for (int i = 0; i < ProjectilesPerShot; i++) SpawnProjectile(start, i, ProjectilesPerShot, triggerObjectActivation: true);
        mHandler?.ShowShot();
        if (RecoilForce > 0) Owner?.FindAbility<Walking>()?.Kick(-Direction * RecoilForce);
    }

    Vector2 Direction
    {
        get
        {
            if (mAim.IsAlive() && mAim.Direction != Vector2.Zero) return mAim.Direction;
            return FacesRight ? Vector2.UnitX : -Vector2.UnitX;
        }
    }

    /// <summary>
    /// Height of the weapon above the ground on which its owner stands. Shots are only drawn at this height: what they hit depends on the ground below.
    /// </summary>
    float Height => Owner.IsAlive() ? MathF.Max(0, Node.WorldPosition.Y - Owner.Node.WorldPosition.Y) : 0;

    Vector2 GroundBelowMuzzle()
    {
        if (!Owner.IsAlive()) return SpawnHolder?.WorldPosition ?? Node.WorldPosition;
        var feet = Owner.Node.WorldPosition;
        var reach = SpawnHolder is { } muzzle ? Vector2.Distance(muzzle.WorldPosition, Node.WorldPosition) : kReachWithoutMuzzle;
        // The muzzle must not reach past a character that stands right in front of it.
        bool isSomethingClose = Physics.Overlap(feet + Direction * reach / 2, radius: reach / 2, mNear, HitLayers) > 0;
        if (isSomethingClose) reach = MathF.Min(reach, kPointBlankReach);
        // If the barrel sticks into a wall, the shot hits the wall.
        if (Physics.Ray(feet, Direction * reach, HitLayers) is { } hit) reach = MathF.Max(0, hit.Distance - kGapBeforeWall);
        return feet + Direction * reach;
    }

    float AngleOf(int index, int total)
    {
        if (Spread == 0) return 0;
        if (RandomSpread) return (App.Random.NextSingle() * 2 - 1) * Spread;
        if (total < 2) return 0;
        // From -1 for the first projectile to 1 for the last.
        float side = 2f * index / (total - 1) - 1;
        return side * Spread;
    }
}
