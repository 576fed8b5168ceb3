using Client;
using Protocol.Rooms;

namespace PassTheBomb;

/// <summary>The fuse of all bombs, in the middle of the circle: everybody sees how long they surely don't go off.</summary>
public sealed class BurningFuse : Component
{
    const float kSwells = 0.06f;

    static readonly Color sHot = Color.Parse("#FFB46E")!.Value, sHotter = Color.Parse("#FF5A6E")!.Value;

    [Field] Node mShown = null!;
    [Field] Image mLeft = null!;

    /// <summary>What it takes of the world.</summary>
    public Box Place => mLeft.Bounds;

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

    /// <param name="left">The share that has not burnt yet; 0 when nobody can throw.</param>
    public void Show(float left, string stage)
    {
        mShown.Active = left > 0;
        mLeft.Fill = left;
        var (color, haste) = stage switch
        {
            Statuses.PB_HOT_STATE => (sHot, 9),
            Statuses.PB_HOTTER_STATE => (sHotter, 18),
            _ => (Color.White, 4),
        };
        mLeft.Color = color;
        mShown.Scale = new(1 + kSwells * MathF.Sin((float)Clock.Now * haste));
    }
}
