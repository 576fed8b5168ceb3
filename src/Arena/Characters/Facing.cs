using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Turns a character in the direction in which it walks or aims.</summary>
public class Facing : Ability
{
    /// <summary>Horizontal part that a direction must exceed to turn the character to that side. Otherwise the character keeps its side.</summary>
    const float kMinSideways = 0.05f;

    Skeleton? mSkeleton;
    Walking? mWalking;
    WeaponHandler? mWeapon;

    public FacingMode Mode { get; set; } = FacingMode.Both;
    public bool FacesRight { get; set; } = true;
    public bool StartsRight { get; set; } = true;
    public Vector2 Direction { get; set; } = Vector2.UnitX;

    public override void Initialization()
    {
        mSkeleton = Character.Node.GetBelow<Skeleton>(includeInactive: true);
        mWalking = Character.FindAbility<Walking>();
        mWeapon = Character.FindAbility<WeaponHandler>();
        ResetAbility();
    }

    public override void ResetAbility()
    {
        FacesRight = StartsRight;
        Direction = StartsRight ? Vector2.UnitX : -Vector2.UnitX;
        Show();
    }

    public override void ProcessAbility()
    {
        if (AbilityAuthorized && Wanted() is { } direction && direction != Vector2.Zero)
        {
            Direction = direction;
            if (MathF.Abs(direction.X) > kMinSideways) FacesRight = direction.X > 0;
        }
        Show();
    }

    Vector2? Wanted()
    {
        var walks = mWalking?.Movement ?? Vector2.Zero;
        var aims = mWeapon?.Aims == true ? mWeapon.Direction : Vector2.Zero;
        return Mode switch
        {
            FacingMode.Movement => walks,
            FacingMode.Weapon => aims,
            FacingMode.Both => aims != Vector2.Zero ? aims : walks,
            _ => null,
        };
    }

    void Show()
    {
        // A skeleton looks left unless it is mirrored.
        if (mSkeleton.IsAlive()) mSkeleton.ScaleX = FacesRight ? -1 : 1;
    }
}
