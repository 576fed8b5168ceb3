/*
 * Runs the life cycle of an ability: sealed engine callbacks call the virtual hooks in a fixed
 * order, so subclasses override the hooks instead. The hooks run whether or not the ability is
 * authorized, so each subclass checks AbilityAuthorized where it matters, as Facing does.
 */
using Engine;

namespace Arena;

/// <summary>Base class for something that a character can do, such as walking.</summary>
public abstract class Ability : Component
{
    Character? mCharacter;

    /// <summary>
    /// Looked up on first use and then kept, so moving the node under another character later
    /// doesn't change it.
    /// </summary>
    public Character Character =>
        mCharacter ??= Node.GetAbove<Character>() ?? throw new InvalidOperationException($"{GetType().Name} on {Node.Name} belongs to no character");
    public virtual bool Permitted { get; set; } = true;
    /// <summary>
    /// Down and Revive don't block an ability; a character that is down can still walk, for
    /// example.
    /// </summary>
    public virtual bool AbilityAuthorized =>
        Permitted && Enabled && Character.Enabled && Character.Condition is not (CharacterCondition.Dead or CharacterCondition.Frozen);
    public Feedbacks? StartFeedback { get; set; }
    public Feedbacks? StopFeedback { get; set; }

    // Called in the first frame.
    public virtual void Initialization() { }
    public virtual void InitializeAnimatorParameters() { }

    // Called in each frame, in this order.
    public virtual void HandleInput() { }
    public virtual void ProcessAbility() { }
    public virtual void UpdateAnimator() { }

    public virtual void ResetAbility() { }

    protected sealed override void OnFirstFrame()
    {
        Initialization();
        InitializeAnimatorParameters();
    }

    protected sealed override void OnFrame()
    {
        // Only a disabled character skips the frame. A dead or frozen one still gets here, so its
        // animator stays up to date.
        if (!Character.Enabled) return;
        HandleInput();
        ProcessAbility();
        UpdateAnimator();
    }
}
