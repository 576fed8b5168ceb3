using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Walks the way the stick or the game says.</summary>
public class Walking : Ability
{
    /// <summary>So stiffly he braces himself against his own shots.</summary>
    const float kBraces = 8;

    Body? mBody;
    WeaponHandler? mWeapon;
    Facing? mFacing;
    Vector2 mKick, mPushed, mVelocity, mReal;

    /// <summary>Units a second.</summary>
    public float Speed { get; set; } = 5;
    /// <summary>What power-ups and the ground make of it.</summary>
    public float ContextSpeed { get; set; } = 1;
    public float SpeedMultiplier { get; set; } = 1;
    /// <summary>So soon he is at full speed: quick enough to dodge, slow enough to look heavy.</summary>
    public float Acceleration { get; set; } = 70;
    /// <summary>So soon he stands.</summary>
    public float Deceleration { get; set; } = 70;
    /// <summary>Counts only while the weapon is in use.</summary>
    public float ShootingSpeed { get; set; } = 1;
    /// <summary>He stands, whatever he wants.</summary>
    public bool Forbidden { get; set; }
    /// <summary>The stick does nothing.</summary>
    public bool ByScript { get; set; }

    /// <summary>Where he wants to go, at most 1 long; holds until set again.</summary>
    public Vector2 Movement { get; set => field = value.AtMostOne(); }

    /// <summary>Added to where he wants to go, without turning him: how he makes room for others.</summary>
    public Vector2 Aside { get; set; }

    /// <summary>How he really moves. Who is moved from afar has this switched off and gets it set.</summary>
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

    public void Reset()
    {
        Movement = Aside = Vector2.Zero;
        mKick = mPushed = Vector2.Zero;
        Velocity = Vector2.Zero;
    }

    public override void ResetAbility()
    {
        Reset();
        (ContextSpeed, SpeedMultiplier) = (1, 1);
    }

    /// <summary>Pushed by his own shot. He comes back to where he stood, or a long burst would carry him away from what he aims at.</summary>
    internal void Kick(Vector2 velocity)
    {
        if (!Enabled) return;
        mKick += velocity;
        Velocity += velocity;
    }

    public override void Initialization()
    {
        mWeapon = Character.FindAbility<WeaponHandler>();
        mFacing = Character.FindAbility<Facing>();
    }

    public override void HandleInput()
    {
        if (!ByScript && Character.Input.IsAlive()) Movement = Character.Input.PrimaryMovement;
    }

    protected override void OnStep()
    {
        mReal = Body?.Velocity ?? mVelocity; // less than he wanted if he ran into something
        if (!Character.Enabled) return;
        // steps come before the frame's own work: a key of this frame counts already
        HandleInput();
        var wanted = Vector2.Zero;
        if (AbilityAuthorized && !Forbidden)
        {
            var speed = Speed * ContextSpeed * SpeedMultiplier;
            if (mWeapon?.IsShooting == true) speed *= ShootingSpeed;
            wanted = (Movement + Aside) / MathF.Max(1, (Movement + Aside).Length()) * speed;
        }
        var change = wanted - (mVelocity - mKick);
        var most = (wanted == Vector2.Zero ? Deceleration : Acceleration) * Clock.Step;
        if (change.Length() > most) change *= most / change.Length();
        var walk = mVelocity - mKick + change;
        mKick -= kBraces * (2 * mKick + kBraces * mPushed) * Clock.Step;
        mPushed += mKick * Clock.Step;
        if (mKick.LengthSquared() + mPushed.LengthSquared() < 0.0001f) mKick = mPushed = Vector2.Zero;
        Velocity = walk + mKick;
    }

    public override void UpdateAnimator() => ShowSteps(mReal);

    /// <summary>Moves the legs to a velocity; also for who is moved from afar.</summary>
    public void ShowSteps(Vector2 velocity)
    {
        mFacing ??= Character.FindAbility<Facing>();
        var speed = velocity.Length();
        if (Character.Animator is not { } animator || !animator.IsAlive()) return;
        animator.Set("Speed", speed);
        // walking away from where he looks plays the steps backwards
        var backwards = mFacing is not null && velocity.X * (mFacing.FacesRight ? 1 : -1) < -0.3f * speed;
        animator.Set("Pace", speed < 0.1f ? 1 : Math.Clamp(speed / 5f, 0.5f, 1.6f) * (backwards ? -1 : 1));
    }
}
