using System.Collections;
using Engine;

namespace Arena;

/// <summary>Something that lies about until somebody touches it.</summary>
public class PickableItem : Component
{
    const float kTriesAgainAfter = 0.5f;

    Collider? mCollider;
    double mNextTry;

    public Node? Model { get; set; }
    public bool Pickable { get; set; } = true;
    /// <summary>Who stays on it touches it anew, twice a second.</summary>
    public bool TriesAgain { get; set; }
    /// <summary>Who touches it now.</summary>
    public Node? Colliding { get; private set; }
    /// <summary>Seconds until it can be touched once it is there.</summary>
    public float EnableDelay { get; set; }

    /// <summary>Somebody touches it, and it is not yet decided whether he gets it.</summary>
    public Action<Node, PickableItem>? Touched { get; set => field = Safely.Set(field, value); }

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
        (Colliding, mNextTry) = (other.Node, Clock.Now + kTriesAgainAfter);
        Touched?.Invoke(other.Node, this);
        if (CheckIfPickable()) Pick(other.Node);
    }

    // who waits on the spot gets it as soon as he may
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
