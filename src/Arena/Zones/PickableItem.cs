using System.Collections;
using Engine;

namespace Arena;

/// <summary>An item that lies on the ground until a character picks it up by touching it.</summary>
public class PickableItem : Component
{
    const float kRetryInterval = 0.5f;

    Collider? mCollider;
    double mNextTry;

    public Node? Model { get; set; }
    public bool Pickable { get; set; } = true;
    /// <summary>If true, the pickup is tried again twice a second while a character stays on the item.</summary>
    public bool TriesAgain { get; set; }
    /// <summary>The node that touched the item last; null once it has left.</summary>
    public Node? Colliding { get; private set; }
    /// <summary>Seconds from <see cref="EnablePicker"/> until the item can be touched.</summary>
    public float EnableDelay { get; set; }

    /// <summary>Called each time a node tries to pick up the item, even if it can't.</summary>
    public Action<Node, PickableItem>? Touched { get; set; }

    public virtual bool CheckIfPickable() => Pickable && Colliding?.GetAbove<Character>() is not null;

    /// <summary>Lets nodes touch the item again, after <see cref="EnableDelay"/>.</summary>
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
        mNextTry = Clock.Now + kRetryInterval;
        Touched?.Invoke(other.Node, this);
        if (CheckIfPickable()) Pick(other.Node);
    }

    protected override void OnTriggerStay(Collider other)
    {
        if (TriesAgain && Clock.Now >= mNextTry) OnTriggerEnter(other);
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
