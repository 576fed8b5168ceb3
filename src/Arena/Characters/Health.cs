using Engine;

namespace Arena;

/// <summary>Health of a character or a thing. The game decides what happens when none is left.</summary>
public class Health : Component
{
    double mInvincibleUntil;
    bool mDied, mWasEnabled;
    Flash? mFlash;

    public string OwnerId { get; set; } = "";
    public int Initial { get; set; } = 1000;
    public int Maximum { get; set; } = 1000;

    /// <summary>Health that is left. Setting it updates the bar, and may call <see cref="Died"/>.</summary>
    public int Current
    {
        get;
        set
        {
            field = Math.Max(0, value);
            if (Bar.IsAlive()) Bar.Value = Maximum > 0 ? Math.Clamp((float)field / Maximum, 0, 1) : 0;
            if (field > 0) mDied = false;
            else if (!mDied)
            {
                mDied = true;
                Safely.Call(Died);
            }
        }
    }

    /// <summary>True while the character is protected from all damage, for example by a shield. Hits then look different.</summary>
    public bool Immune { get; set; }
    /// <summary>True while hits do no damage, as in some steps of the tutorial.</summary>
    public bool IgnoresDamage { get; set; }
    /// <summary>Called after each hit that has done damage. After the last one, <see cref="Died"/> is called first.</summary>
    public Action? Hit { get; set; }
    /// <summary>Called when the last health is lost.</summary>
    public Action? Died { get; set; }
    public Feedbacks? DamageFeedbacks { get; set; }
    public Feedbacks? DeathFeedbacks { get; set; }
    public Bar? Bar { get; set; }
    public HitBar? HitBar { get; set; }
    /// <summary>The node that did the last damage, if any.</summary>
    public Node? Attacker { get; private set; }

    /// <param name="flicker">Seconds for which the figure flashes white.</param>
    /// <param name="invincible">Seconds for which further damage has no effect.</param>
    public void Damage(int amount, Node? instigator, float flicker, float invincible)
    {
        if (amount <= 0 || !this.IsAlive() || !Enabled || Current <= 0) return;
        if (Immune || IgnoresDamage || Clock.Now < mInvincibleUntil) return;
        Attacker = instigator;
        if (invincible > 0) mInvincibleUntil = Clock.Now + invincible;
        if (flicker > 0)
        {
            mFlash ??= new Flash(this);
            mFlash.Start(flicker);
        }
        if (DamageFeedbacks.IsAlive()) DamageFeedbacks.Play(Node.WorldPosition);
        Current -= amount;
        Safely.Call(Hit);
    }

    /// <summary>Restores full health, ends the invincibility and enables the node's collider again.</summary>
    public void Reset()
    {
        mInvincibleUntil = 0;
        Attacker = null;
        if (Node.Get<Collider>() is { } collider) collider.Enabled = true;
        Current = Maximum;
    }

    protected override void OnEnabled()
    {
        Reset();
        // The initial health counts only the first time.
        if (mWasEnabled) return;
        mWasEnabled = true;
        Current = Math.Min(Initial, Maximum);
    }

    protected override void OnDisabled() => mFlash?.Stop();
}
