using Engine;

namespace Arena;

/// <summary>How much somebody can take. Who is hurt or dead the game decides.</summary>
public class Health : Component
{
    double mInvincibleUntil;
    bool mDied, mWasOn;
    Flash? mFlash;

    public string OwnerId { get; set; } = "";
    public int Initial { get; set; } = 1000;
    public int Maximum { get; set; } = 1000;

    /// <summary>Setting it moves the bar without any effect.</summary>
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

    public bool Immune { get; set; }
    public bool IgnoresDamage { get; set; }
    public Action? Hit { get; set => field = Safely.Set(field, value); }
    /// <summary>Once, when nothing is left.</summary>
    public Action? Died { get; set => field = Safely.Set(field, value); }
    public Feedbacks? DamageFeedbacks { get; set; }
    public Feedbacks? DeathFeedbacks { get; set; }
    public Bar? Bar { get; set; }
    public HitBar? HitBar { get; set; }
    /// <summary>Who did the last damage, if it was somebody.</summary>
    public Node? Attacker { get; private set; }

    /// <param name="flicker">Seconds of flashing white.</param>
    /// <param name="invincible">Seconds in which nothing more hurts.</param>
    public void Damage(int amount, Node? instigator, float flicker, float invincible)
    {
        if (amount <= 0 || !this.IsAlive() || !Enabled || Immune || IgnoresDamage || Current <= 0 || Clock.Now < mInvincibleUntil) return;
        Attacker = instigator;
        if (invincible > 0) mInvincibleUntil = Clock.Now + invincible;
        if (flicker > 0) (mFlash ??= new Flash(this)).Start(flicker);
        if (DamageFeedbacks.IsAlive()) DamageFeedbacks.Play(Node.WorldPosition);
        Current -= amount;
        Safely.Call(Hit);
    }

    /// <summary>As good as new.</summary>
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
        if (mWasOn) return;
        mWasOn = true;
        Current = Math.Min(Initial, Maximum);
    }

    protected override void OnDisabled() => mFlash?.Stop();
}
