/*
 * Declares the steps of a character's ability as virtual methods that do nothing, so a subclass
 * overrides just those it needs.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public abstract class Ability : Component
{
    public Character Character { get; private set; } = null!;
    public virtual bool Permitted { get; set; } = true;
    /// <summary>
    /// Unlike Permitted, which starts as true, this throws unless a subclass overrides it.
    /// </summary>
    public virtual bool AbilityAuthorized => throw new NotImplementedException();
    public Feedbacks? StartFeedback { get; set; }
    public Feedbacks? StopFeedback { get; set; }
    public virtual void Initialization() { }
    public virtual void InitializeAnimatorParameters() { }
    public virtual void HandleInput() { }
    public virtual void ProcessAbility() { }
    public virtual void UpdateAnimator() { }
    public virtual void ResetAbility() { }
}
