/*
 * Scans for characters around the weapon's owner at intervals and keeps the nearest one that no
 * wall hides. Between scans, each frame steers WeaponAim to the kept target's present position,
 * shoots if wanted and moves the marker. When a scan loses the target or the component is
 * disabled, control of the aim goes to ControlWithoutTarget.
 */
using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Aims the weapon at the nearest target in sight.</summary>
public class AutoAim : Component
{
    /// <summary>
    /// Shared by all instances and overwritten by each scan, so don't keep results in it. It has
    /// room for 32 colliders.
    /// </summary>
    static readonly Collider[] sFound = new Collider[32];
    static readonly Layers sWalls = Layers.Of("World");

    Weapon? mWeapon;
    WeaponAim? mAim;
    double mNextScan;
    Node? mTarget;

    /// <summary>True while the game allows auto-aim, for example just after a tap.</summary>
    public bool CanAim
    {
        get;
        set
        {
            // Scans at once, since a tap may be over before the next scan.
            if (field != value) mNextScan = 0;
            field = value;
        }
    } = true;
    /// <summary>If true, aims even while <see cref="CanAim"/> is false.</summary>
    public bool Forced { get; set; }
    /// <summary>If true, also shoots at the target.</summary>
    public bool Shoots { get; set; }
    public float ScanRadius { get; set; } = 9;
    public float ScanInterval { get; set; } = 0.2f;
    public Layers Targets { get; set; } = Layers.Of("Enemies");
    /// <summary>Node that is shown on the target.</summary>
    public Node? Marker { get; set; }
    /// <summary>
    /// A target that was destroyed since the last scan reads as null, so callers needn't test for
    /// it.
    /// </summary>
    public Node? Target { get => mTarget.IsAlive() ? mTarget : null; set => mTarget = value; }
    public AimControl ControlWithoutTarget { get; set; } = AimControl.SecondaryMovement;

    protected override void OnCreated()
    {
        mWeapon = Node.GetAbove<Weapon>();
        // Without a weapon above, the search for the aim starts at this node.
        mAim = (mWeapon?.Node ?? Node).GetBelow<WeaponAim>(includeInactive: true);
    }

    protected override void OnFrame()
    {
        if (mAim is null || mWeapon?.Owner is not { } owner || !owner.IsAlive()) return;
        var feet = owner.Node.WorldPosition;
        if (Clock.Now >= mNextScan)
        {
            mNextScan = Clock.Now + ScanInterval;
            var hadTarget = Target is not null;
            Target = CanAim || Forced ? FindTarget(feet, owner) : null;
            // Only done when a target is lost, so that a Control chosen elsewhere isn't
            // overwritten at each scan without one.
            if (hadTarget && Target is null) mAim.Control = ControlWithoutTarget;
        }
        if (Target is { } target)
        {
            mAim.Control = AimControl.Script;
            // Measured from the owner's feet, as in the scan, and not normalized.
            mAim.CurrentAim = target.WorldPosition - feet;
            if (Shoots) owner.FindAbility<WeaponHandler>()?.ShootStart();
        }
        if (!Marker.IsAlive()) return;
        Marker.Active = Target is not null;
        if (Target is { } marked) Marker.WorldPosition = marked.WorldPosition;
    }

    protected override void OnDisabled()
    {
        // Must come before Target is cleared, since it tells by Target whether this component had
        // taken over the aim.
        if (Target is not null && mAim.IsAlive()) mAim.Control = ControlWithoutTarget;
        Target = null;
        if (Marker.IsAlive()) Marker.Active = false;
    }

    Node? FindTarget(Vector2 feet, Character owner)
    {
        Node? best = null;
        var nearest = float.MaxValue;
        foreach (var found in Physics.Find(feet, ScanRadius, sFound, Targets))
        {
            if (found.Node.GetAbove<Character>() is not { } who || who == owner) continue;
            if (who.IsHidden || who.Condition == CharacterCondition.Dead) continue;
            if (who.Node.GetBelow<Health>() is not { Current: > 0 }) continue;
            var way = who.Node.WorldPosition - feet;
            // Compares squared distances: after a hit at distance 3 (9), one at 5 (25) is dropped
            // before the costlier ray is cast.
            if (way.LengthSquared() >= nearest || Physics.Ray(feet, way, sWalls) is not null) continue;
            nearest = way.LengthSquared();
            best = who.Node;
        }
        return best;
    }
}
