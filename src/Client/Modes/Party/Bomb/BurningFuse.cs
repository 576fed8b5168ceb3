using Client;
using Protocol.Rooms;

namespace PassTheBomb;

/// <summary>The fuse in the middle of the circle. It burns down during the time in which the bombs can't go off yet.</summary>
public sealed class BurningFuse : Component
{
    const float kPulseSize = 0.06f;

    static readonly Color sHot = Color.Parse("#FFB46E")!.Value, sHotter = Color.Parse("#FF5A6E")!.Value;

    [Field] Node mShown = null!;
    [Field] Image mLeft = null!;

    /// <summary>Bounds of the fuse in world coordinates.</summary>
    public Box Bounds => mLeft.Bounds;

    public static BurningFuse? Instance { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        mShown.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <param name="left">Part of the fuse that hasn't burnt yet, from 0 to 1. At 0 the fuse is hidden.</param>
    public void Show(float left, string stage)
    {
        mShown.Active = left > 0;
        mLeft.Fill = left;
        var (color, pulseSpeed) = stage switch
        {
            Statuses.PB_HOT_STATE => (sHot, 9),
            Statuses.PB_HOTTER_STATE => (sHotter, 18),
            _ => (Color.White, 4),
        };
        mLeft.Color = color;
        mShown.Scale = new(1 + kPulseSize * MathF.Sin((float)Clock.Now * pulseSpeed));
    }
}
