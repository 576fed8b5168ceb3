using Engine;

namespace Arena;

/// <summary>Returns its node to the pool, on request or by itself after some time.</summary>
public class Poolable : Component
{
    float mLeft;

    /// <summary>Seconds after which the node returns to the pool by itself; 0 for never.</summary>
    public float Lifetime { get; set; }

    public void GiveBack() => Node.Active = false;

    protected override void OnEnabled() => mLeft = Lifetime;

    protected override void OnFrame()
    {
        if (Lifetime <= 0) return;
        mLeft -= Clock.Delta;
        if (mLeft <= 0) GiveBack();
    }
}
