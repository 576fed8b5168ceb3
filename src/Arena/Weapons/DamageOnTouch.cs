using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Damages what it touches.</summary>
public class DamageOnTouch : Component
{
    const float kFlickerTime = 0.09f;

    static readonly Layers sWalls = Layers.Of("World");

    Projectile? mProjectile;

    public int MinDamage { get; set; }
    public int MaxDamage { get; set; }
    /// <summary>Layers that can be hit. Everything else is passed through.</summary>
    public Layers Targets { get; set; } = Layers.Of("World", "Player", "Enemies");
    /// <summary>Called when something with health is hit, with the ids of shooter, victim and weapon.</summary>
    public Action<string, string, string>? HitCharacter { get; set; }
    /// <summary>Called when something without health is hit, with the id of the shooter.</summary>
    public Action<string>? HitOther { get; set; }
    /// <summary>Called when something with health is hit, with that health, its node, and the ids of shooter and victim.</summary>
    public Action<Health, Node, string, string>? HitFeedback { get; set; }

    protected override void OnCreated() => mProjectile = Node.Get<Projectile>();

    protected override void OnTriggerEnter(Collider other) => Touch(other, Node.WorldPosition);

    // Tested again in each step, since a wall may have been between this node and the target when they first touched.
    protected override void OnTriggerStay(Collider other) => Touch(other, Node.WorldPosition);

    protected override void OnHit(Collider other) => Touch(other, Node.WorldPosition);

    /// <summary>Reports and damages what was touched, and ends the projectile. Returns false if the projectile flies on.</summary>
    internal bool Touch(Collider other, Vector2 at)
    {
        if (!Enabled || !Node.IsActive) return false;
        if (!other.IsAlive() || !Targets.Has(other.Node.Layer)) return false;
        var owner = mProjectile?.OwnerId ?? "";
        var health = other.Node.GetAbove<Health>();
        if (health is null)
        {
            // Triggers without health can't be hit. Neither can the collider at a character's feet, since characters are hit at the collider of their health.
            if (other.Trigger || other.Node.GetAbove<Character>() is not null) return false;
            // The projectile shatters where it has hit, not where it was before this step.
            Node.WorldPosition = at;
            Safely.Call(HitOther, owner);
            mProjectile?.Shatter();
            return true;
        }
        bool isOwn = owner != "" && health.OwnerId == owner;
        if (isOwn || !health.Enabled || health.Current <= 0) return false;
        // Projectile and target are so wide that they can touch through a thin wall.
        if (Physics.Ray(Node.WorldPosition, health.Node.WorldPosition - Node.WorldPosition, sWalls) is not null) return false;
        Safely.Call(HitCharacter, owner, health.OwnerId, mProjectile?.WeaponId ?? "");
        Safely.Call(HitFeedback, health, health.Node, owner, health.OwnerId);
        if (MaxDamage > 0)
        {
            var damage = MaxDamage > MinDamage ? App.Random.Next(MinDamage, MaxDamage + 1) : MaxDamage;
            health.Damage(damage, mProjectile?.Shooter ?? Node, kFlickerTime, invincible: 0);
        }
        mProjectile?.Shatter();
        return true;
    }
}
