/*
 * Copies the agent's speed and the death flag to the animator in each frame, while attack and
 * spawn go out at once as triggers.
 */
namespace Client;

/// <summary>Plays the animations of a toy: appear, walk, bite and fall apart.</summary>
public sealed class ZombieAgentAnimHandler : Component
{
    const string ATTACK_TRIGGER = "Attack", IsDEAD_BOOL = "IsDead", IsWALKING_BOOL = "IsWalking", SPAWN_TRIGGER = "Spawn";
    const float SPEED_TO_SWITCH_ANIM = 1.5f;

    [Field] Animator animator = null!;
    [Field] Agent agent = null!;

    public bool isDead { get; private set; }

    public void OnZombieDead() => isDead = true;

    public void OnAttack() => animator.Trigger(ATTACK_TRIGGER);

    public void ResetOnEnable()
    {
        // Cleared first, or the next OnFrame would set IsDead again on the rebound animator.
        isDead = false;
        animator.Rebind();
        animator.Trigger(SPAWN_TRIGGER);
    }

    protected override void OnEnabled() => ResetOnEnable();

    protected override void OnFrame()
    {
        // A toy moving at exactly 1.5 doesn't count as walking.
        animator.Set(IsWALKING_BOOL, agent.Velocity.Length() > SPEED_TO_SWITCH_ANIM);
        animator.Set(IsDEAD_BOOL, isDead);
    }
}
