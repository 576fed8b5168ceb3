using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Moves a character as its controls or the game say.</summary>
public class Walking : Ability
{
    /// <summary>Stiffness of the spring that brings the character back to its place after the recoil of a shot.</summary>
    const float kRecoilStiffness = 8;
    /// <summary>Speed in units per second at which the animation of the legs plays at its normal pace.</summary>
    const float kNormalPaceSpeed = 5;

    Body? mBody;
    WeaponHandler? mWeapon;
    Facing? mFacing;
    Vector2 mRecoilVelocity, mRecoilOffset, mVelocity, mActualVelocity;

    /// <summary>Normal speed in units per second.</summary>
    public float Speed { get; set; } = 5;
    /// <summary>Factor for the speed, for example while a speed power-up lasts.</summary>
    public float ContextSpeed { get; set; } = 1;
    /// <summary>Another factor for the speed, for example while the character is down.</summary>
    public float SpeedMultiplier { get; set; } = 1;
    /// <summary>
    /// Speed that the character can gain each second, in units per second. The default lets characters dodge, but they still look heavy.
    /// </summary>
    public float Acceleration { get; set; } = 70;
    /// <summary>Speed that the character loses each second while stopping, in units per second.</summary>
    public float Deceleration { get; set; } = 70;
    /// <summary>Factor for the speed while the weapon is in use.</summary>
    public float ShootingSpeed { get; set; } = 1;
    /// <summary>If true, the character doesn't walk.</summary>
    public bool Forbidden { get; set; }
    /// <summary>If true, the controls are ignored, and the game sets <see cref="Movement"/>.</summary>
    public bool ByScript { get; set; }

    /// <summary>Direction in which the character walks, with a length of at most 1. It stays the same until it is set again.</summary>
    public Vector2 Movement { get; set => field = value.AtMostOne(); }

    /// <summary>Added to <see cref="Movement"/> to make room for others. It does not turn the character.</summary>
    public Vector2 Aside { get; set; }

    /// <summary>
    /// Velocity in units per second that the character would have without obstacles. If another client controls the character, this component is disabled,
    /// and the game sets the velocity.
    /// </summary>
    public Vector2 Velocity
    {
        get => mVelocity;
        set
        {
            mVelocity = value;
            if (Body is { } body) body.Velocity = value;
        }
    }

    Body? Body => mBody ??= Character.Node.Get<Body>();
    Facing? Facing => mFacing ??= Character.FindAbility<Facing>();

    public void Reset()
    {
        Movement = Vector2.Zero;
        Aside = Vector2.Zero;
        mRecoilVelocity = Vector2.Zero;
        mRecoilOffset = Vector2.Zero;
        Velocity = Vector2.Zero;
    }

    public override void ResetAbility()
    {
        Reset();
        ContextSpeed = 1;
        SpeedMultiplier = 1;
    }

    /// <summary>
    /// Pushes the character by the recoil of its own shot. The character returns to its place afterwards; otherwise a long burst would push it far away.
    /// </summary>
    internal void Kick(Vector2 velocity)
    {
        if (!Enabled) return;
        mRecoilVelocity += velocity;
        Velocity += velocity;
    }

    public override void Initialization() => mWeapon = Character.FindAbility<WeaponHandler>();

    public override void HandleInput()
    {
        if (!ByScript && Character.Input.IsAlive()) Movement = Character.Input.PrimaryMovement;
    }

    protected override void OnStep()
    {
        mActualVelocity = Body?.Velocity ?? mVelocity; // It is lower than wanted if the character has run into something.
        if (!Character.Enabled) return;
        // Physics steps come first in a frame. The controls are read here, so that a key pressed in this frame counts already.
        HandleInput();
        // The velocity is the sum of the walk and the recoil, which change independently of each other.
        var walk = Accelerate(mVelocity - mRecoilVelocity);
        UpdateRecoil();
        Velocity = walk + mRecoilVelocity;
    }

    /// <summary>
    /// Returns the velocity of the walk one physics step later. It approaches the wanted velocity no faster than <see cref="Acceleration"/> or, while the
    /// character stops, <see cref="Deceleration"/> allows.
    /// </summary>
    Vector2 Accelerate(Vector2 walk)
    {
        var wanted = WantedVelocity();
        var change = wanted - walk;
        var maxChange = (wanted == Vector2.Zero ? Deceleration : Acceleration) * Clock.Step;
        if (change.Length() > maxChange) change *= maxChange / change.Length();
        return walk + change;
    }

    /// <summary>Velocity in units per second at which the character would like to walk.</summary>
    Vector2 WantedVelocity()
    {
        if (!AbilityAuthorized || Forbidden) return Vector2.Zero;
        var speed = Speed * ContextSpeed * SpeedMultiplier;
        if (mWeapon?.IsShooting == true) speed *= ShootingSpeed;
        // Making room for others must not make the character faster.
        var way = (Movement + Aside).AtMostOne();
        return way * speed;
    }

    /// <summary>Moves the spring of the recoil on by one physics step.</summary>
    void UpdateRecoil()
    {
        // The spring is critically damped: it brings the character back without swinging beyond its place.
        mRecoilVelocity -= kRecoilStiffness * (2 * mRecoilVelocity + kRecoilStiffness * mRecoilOffset) * Clock.Step;
        mRecoilOffset += mRecoilVelocity * Clock.Step;
        bool hasRecovered = mRecoilVelocity.LengthSquared() + mRecoilOffset.LengthSquared() < 0.0001f;
        if (hasRecovered)
        {
            mRecoilVelocity = Vector2.Zero;
            mRecoilOffset = Vector2.Zero;
        }
    }

    public override void UpdateAnimator() => ShowSteps(mActualVelocity);

    /// <summary>Animates the legs for a velocity. The game also calls this for characters that other clients control.</summary>
    public void ShowSteps(Vector2 velocity)
    {
        if (Character.Animator is not { } animator || !animator.IsAlive()) return;
        animator.Set("Speed", velocity.Length());
        animator.Set("Pace", PaceOf(velocity));
    }

    /// <summary>Pace of the legs' animation at a velocity: 1 is normal, and a negative pace plays it backwards.</summary>
    float PaceOf(Vector2 velocity)
    {
        var speed = velocity.Length();
        bool isWalking = speed >= 0.1f;
        if (!isWalking) return 1;
        var pace = Math.Clamp(speed / kNormalPaceSpeed, 0.5f, 1.6f);
        if (Facing is not { } facing) return pace;
        // If the character walks backwards, so do its steps. That doesn't count if it walks almost straight up or down.
        var forwards = facing.FacesRight ? velocity.X : -velocity.X;
        bool isWalkingBackwards = forwards < -0.3f * speed;
        return isWalkingBackwards ? -pace : pace;
    }
}
