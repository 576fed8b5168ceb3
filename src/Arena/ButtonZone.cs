/*
 * Describes a zone that reacts to colliders and a button, with settings for its use and hooks that
 * do nothing unless overridden.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class ButtonZone : Component
{
    public bool Activable { get; set; }
    public bool Automatic { get; set; }
    public ZoneUser Needs { get; set; }
    public int Uses { get; set; }
    /// <summary>
    /// Starts empty, not null, so it can be looped over without a check.
    /// </summary>
    public Node[] Inside { get; private set; } = [];
    /// <summary>
    /// Unlike the hooks below, this throws unless a subclass overrides it.
    /// </summary>
    public virtual bool CheckConditions(Collider collider) => throw new NotImplementedException();
    public virtual void EnableZone() { }
    public virtual void DisableZone() { }
    public virtual void TriggerEnter(Collider collider) { }
    public virtual void TriggerExit(Collider collider) { }
    public virtual void TriggerButtonAction() { }
    public virtual void PromptError() { }
}
