using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Lets something blink, faster and faster, because it will soon be gone.</summary>
public class Blink : Component
{
    const float kFastest = 0.08f, kQuicker = 0.85f;

    bool mBlinks, mVisible = true;
    float mPhase, mLeft;

    public Node? Target { get; set; }
    /// <summary>Seconds of the first hiding and showing.</summary>
    public float FirstPhase { get; set; } = 0.4f;

    public void Start()
    {
        mBlinks = true;
        mPhase = mLeft = FirstPhase;
        Show(true);
    }

    /// <summary>What blinked stays visible.</summary>
    public void Stop()
    {
        mBlinks = false;
        Show(true);
    }

    protected override void OnFrame()
    {
        if (!mBlinks || (mLeft -= Clock.Delta) > 0) return;
        mPhase = MathF.Max(kFastest, mPhase * kQuicker);
        mLeft += mPhase;
        Show(!mVisible);
    }

    protected override void OnDisabled() => Stop();

    // By scale: others may switch the node off meanwhile.
    void Show(bool visible)
    {
        if (visible == mVisible || !Target.IsAlive()) return;
        mVisible = visible;
        Target.Scale = visible ? Vector2.One : Vector2.Zero;
    }
}
