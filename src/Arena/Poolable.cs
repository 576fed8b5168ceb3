using Engine;

namespace Arena;

/// <summary>Goes back to its pool, by itself after a while.</summary>
public class Poolable : Component
{
    float mLeft;

    /// <summary>Seconds; 0: until given back.</summary>
    public float Lifetime { get; set; }

    public void GiveBack() => Node.Active = false;

    protected override void OnEnabled() => mLeft = Lifetime;

    protected override void OnFrame()
    {
        if (Lifetime > 0 && (mLeft -= Clock.Delta) <= 0) GiveBack();
    }
}
