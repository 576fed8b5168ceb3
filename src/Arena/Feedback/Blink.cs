using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Makes a node blink faster and faster.</summary>
public class Blink : Component
{
    const float kShortestPhase = 0.08f, kPhaseFactor = 0.85f;

    bool mIsBlinking, mVisible = true;
    float mPhase, mLeft;

    public Node? Target { get; set; }
    /// <summary>Seconds until the target is hidden for the first time. The following phases get shorter, down to a minimum.</summary>
    public float FirstPhase { get; set; } = 0.4f;

    public void Start()
    {
        mIsBlinking = true;
        mPhase = FirstPhase;
        mLeft = FirstPhase;
        Show(visible: true);
    }

    /// <summary>Stops blinking and shows the target.</summary>
    public void Stop()
    {
        mIsBlinking = false;
        Show(visible: true);
    }

    protected override void OnFrame()
    {
        if (!mIsBlinking) return;
        mLeft -= Clock.Delta;
        if (mLeft > 0) return;
        mPhase = MathF.Max(kShortestPhase, mPhase * kPhaseFactor);
        mLeft += mPhase;
        Show(!mVisible);
    }

    protected override void OnDisabled() => Stop();

    // Hides the node by its scale, since other components may activate or deactivate it.
    void Show(bool visible)
    {
        if (visible == mVisible || !Target.IsAlive()) return;
        mVisible = visible;
        Target.Scale = visible ? Vector2.One : Vector2.Zero;
    }
}
