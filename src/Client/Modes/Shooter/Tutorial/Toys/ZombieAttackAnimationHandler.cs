namespace Client;

/// <summary>Lets a toy bite again and again while the player is near.</summary>
public sealed class ZombieAttackAnimationHandler : Component
{
    /// <summary>Height above the player's feet at which the damage is shown, in units.</summary>
    const float kNumberHeight = 1.6f;

    static readonly Color sDamageColor = new(1, 0.25f, 0.39f);

    [Field] ZombieAgentAnimHandler animHandler = null!;
    [Field] Toy mToy = null!;
    [Field] SoundSource mVoice = null!;
    /// <summary>The sound for each kind of toy, in the order of <see cref="ZombieTypes"/>.</summary>
    [Field] List<Sound> mBites = [];
    [Field] Layers layerMask;
    [Field] float animCooldown = 2;

    bool inRange;
    float currTime;

    public ZombieTypes zombieType => mToy.Kind;

    public float GetDamage()
    {
        // Outside Zombie Mode, toys only bite while the player tries out a hero.
        if (ZombieModeManager.Instance is null) return MatchRules.Of<ZombieRules>().Kinds[$"{zombieType}"].TrialBite;
        var settings = GameSettingsManager.ConfigDetails;
        return zombieType switch
        {
            ZombieTypes.MinZombie => settings.MiniZombieDamage,
            ZombieTypes.MaxZombie => settings.MaxiZombieDamage,
            _ => settings.MidiZombieDamage,
        };
    }

    // Toys in tutorials don't hurt the player.
    protected override void OnCreated() => Enabled = PWTutorialGameManager.IsArena;

    // Not OnTriggerEnter: this component is disabled while the player has a shield, and the player may already be near when it is enabled again.
    protected override void OnTriggerStay(Collider other)
    {
        if (IsTarget(other)) inRange = true;
    }

    protected override void OnTriggerLeave(Collider other)
    {
        if (IsTarget(other)) inRange = false;
    }

    protected override void OnDisabled() => inRange = false;

    protected override void OnFrame()
    {
        if (!inRange || mToy.Health.Current <= 0) return;
        currTime += Clock.Delta;
        if (currTime <= animCooldown) return;
        currTime = 0;
        animHandler.OnAttack();
        mVoice.PlayOver(mBites[(int)zombieType]);
        if (PWTutorialGameManager.Instance?.mainPlayer?.InputController is not { PlayerHealth: { } health } me) return;
        if (health.Current <= 0 || health.Immune) return;
        health.Damage((int)GetDamage(), mToy.Node, flicker: 0.1f, invincible: 0.1f);
        health.HitBar?.Show((int)GetDamage(), me.Node.WorldPosition + new Vector2(0, kNumberHeight), sDamageColor);
    }

    bool IsTarget(Collider other)
    {
        if (!other.IsAlive() || other.Trigger) return false;
        return (Layers.Of(other.Node.Layer).Bits & layerMask.Bits) != 0;
    }
}
