using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Hurts what it touches.</summary>
public class DamageOnTouch : Component
{
    const float kFlicker = 0.09f;

    static readonly Layers sWalls = Layers.Of("World");

    Projectile? mProjectile;

    public int MinDamage { get; set; }
    public int MaxDamage { get; set; }
    /// <summary>All else it passes through.</summary>
    public Layers Targets { get; set; } = Layers.Of("World", "Player", "Enemies");
    /// <summary>Shooter, victim, weapon.</summary>
    public Action<string, string, string>? HitCharacter { get; set => field = Safely.Set(field, value); }
    /// <summary>It hit something that feels nothing: the owner.</summary>
    public Action<string>? HitOther { get; set => field = Safely.Set(field, value); }
    /// <summary>The victim's health and node, the owner, the victim.</summary>
    public Action<Health, Node, string, string>? HitFeedback { get; set => field = Safely.Set(field, value); }

    protected override void OnCreated() => mProjectile = Node.Get<Projectile>();

    protected override void OnTriggerEnter(Collider other) => Touch(other, Node.WorldPosition);

    // again each step: it may come round the corner behind which he stood
    protected override void OnTriggerStay(Collider other) => Touch(other, Node.WorldPosition);

    protected override void OnHit(Collider other) => Touch(other, Node.WorldPosition);

    /// <summary>False: it flies on.</summary>
    internal bool Touch(Collider other, Vector2 at)
    {
        if (!Enabled || !Node.IsActive || !other.IsAlive() || !Targets.Has(other.Node.Layer)) return false;
        var owner = mProjectile?.OwnerId ?? "";
        var health = other.Node.GetAbove<Health>();
        if (health is null)
        {
            // somebody's feet: his health is hit by itself
            if (other.Trigger || other.Node.GetAbove<Character>() is not null) return false;
            Node.WorldPosition = at;
            Safely.Call(HitOther, owner);
            mProjectile?.Shatter();
            return true;
        }
        if (!health.Enabled || health.Current <= 0 || (owner != "" && health.OwnerId == owner)) return false;
        // both are so wide that they touch through a thin wall
        if (Physics.Ray(Node.WorldPosition, health.Node.WorldPosition - Node.WorldPosition, sWalls) is not null) return false;
        Safely.Call(HitCharacter, owner, health.OwnerId, mProjectile?.WeaponId ?? "");
        Safely.Call(HitFeedback, health, health.Node, owner, health.OwnerId);
        if (MaxDamage > 0)
        {
            var damage = MaxDamage > MinDamage ? App.Random.Next(MinDamage, MaxDamage + 1) : MaxDamage;
            health.Damage(damage, mProjectile?.Shooter ?? Node, kFlicker, 0);
        }
        mProjectile?.Shatter();
        return true;
    }
}
