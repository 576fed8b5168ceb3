using System.Numerics;
using Engine;

namespace Arena;

/// <summary>A shot that flies over the ground until it hits something or lands.</summary>
public class Projectile : Component
{
    Body? mBody;
    DamageOnTouch? mDamage;
    Poolable? mPoolable;
    float mAge;

    public string OwnerId { get; set; } = "";
    public Vector2 Direction { get; set; } = Vector2.UnitX;
    /// <summary>Speed in units per second.</summary>
    public float Speed { get; set; } = 15;
    public float Lifetime { get; set; } = 1;
    /// <summary>Image of the shot, which is drawn above its position on the ground.</summary>
    public Graphic? Look { get; set; }
    /// <summary>Effect that is shown where the shot hits, or where a grenade lands.</summary>
    public Template? Burst { get; set; }
    /// <summary>Called when the shot lands without a hit, with the id of the shooter.</summary>
    public Action<string>? HitGround { get; set; }

    internal Node? Shooter { get; set; }
    internal string WeaponId { get; set; } = "";
    internal float Height { get; set; }

    protected override void OnEnabled()
    {
        mAge = 0;
        mBody ??= Node.Get<Body>();
        mDamage ??= Node.Get<DamageOnTouch>();
        mPoolable ??= Node.Get<Poolable>();
        if (Direction != Vector2.Zero) Direction = Vector2.Normalize(Direction);
        if (mBody is not null) mBody.Velocity = Direction * Speed;
        // An image on the shot's own node can't be raised, since that would move the shot itself.
        if (!Look.IsAlive() || Look.Node == Node) return;
        Look.Node.Position = new(0, Height);
        Look.Node.Angle = MathF.Atan2(Direction.Y, Direction.X) * 180 / MathF.PI;
        // The image is mirrored when it flies to the left. Otherwise it would be upside down.
        Look.Node.Scale = Look.Node.Scale with { Y = MathF.CopySign(Look.Node.Scale.Y, Direction.X) };
    }

    protected override void OnStep()
    {
        mAge += Clock.Step;
        if (mAge > Lifetime)
        {
            Safely.Call(HitGround, OwnerId);
            Vanish();
            return;
        }
        var way = Direction * (Speed * Clock.Step);
        // Looks ahead, since a fast shot would otherwise jump over thin targets.
        if (mDamage is not null && Physics.Ray(Node.WorldPosition, way, mDamage.Targets) is { } hit)
        {
            bool hasEnded = mDamage.Touch(hit.Collider, hit.Point);
            if (hasEnded) return;
        }
        if (mBody is not null) mBody.Velocity = Direction * Speed;
        else Node.WorldPosition += way;
    }

    /// <summary>Ends the shot and shows the effect of a hit.</summary>
    internal void Shatter()
    {
        if (Burst is not null) Effects.Show(Burst, Node.WorldPosition + new Vector2(0, Height));
        Vanish();
    }

    /// <summary>Ends the shot and returns it to its pool.</summary>
    internal void Vanish()
    {
        if (mPoolable is not null) mPoolable.GiveBack();
        else Node.Active = false;
    }
}
