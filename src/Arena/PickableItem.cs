using System.Collections;
using Engine;

namespace Arena;

/// <summary>Something that lies about until somebody touches it.</summary>
public class PickableItem : Component
{
    Collider? mCollider;

    public Node? Model { get; set; }
    public bool Pickable { get; set; } = true;
    /// <summary>Who touches it now.</summary>
    public Node? Colliding { get; private set; }
    /// <summary>Seconds until it can be touched once it is there.</summary>
    public float EnableDelay { get; set; }

    public virtual bool CheckIfPickable() => Pickable && Colliding?.GetAbove<Character>() is not null;

    /// <summary>Can be touched again, after its delay.</summary>
    public virtual void EnablePicker()
    {
        if (!Node.IsActive) return;
        StopRoutines();
        Run(EnableLater());
    }

    public virtual void DisablePicker()
    {
        StopRoutines();
        Touchable = false;
    }

    public virtual void Pick(Node picker) { }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!Enabled) return;
        Colliding = other.Node;
        if (CheckIfPickable()) Pick(other.Node);
    }

    protected override void OnTriggerLeave(Collider other)
    {
        if (Colliding == other.Node) Colliding = null;
    }

    IEnumerator EnableLater()
    {
        if (EnableDelay > 0) yield return Wait.Seconds(EnableDelay);
        Touchable = true;
    }

    bool Touchable
    {
        set
        {
            mCollider ??= Node.Get<Collider>();
            if (mCollider is not null) mCollider.Enabled = value;
        }
    }
}
