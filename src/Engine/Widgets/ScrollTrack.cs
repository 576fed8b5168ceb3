using System.Numerics;

namespace Engine;

/// <summary>The groove in which a list's bar runs: the mouse takes hold of the bar there, or calls it to where it presses.</summary>
sealed class ScrollTrack : Component
{
    // the groove is drawn thinner than a hand is steady
    const float kReach = 4;

    Touch mTouch = null!;
    ScrollView? mList;
    float mGrip;

    /// <summary>The list that is in view: several may take turns at one bar.</summary>
    internal void Serve(ScrollView list)
    {
        mList = list;
        var size = Rect.Size;
        mTouch.Offset = (new Vector2(0.5f) - Rect.Pivot) * size;
        mTouch.Size = size + new Vector2(2 * kReach);
        // a finger pulls the list itself
        mTouch.Enabled = !PlayedBy.Touch;
    }

    protected override void OnCreated() => mTouch = Node.Get<Touch>() ?? Node.Add<Touch>();

    protected override void OnPointerDown(Pointer p)
    {
        if (!mList.IsAlive() || mList.Bar?.Rect is not { } bar) return;
        var (start, length) = Along(bar.Box);
        float at = Along(p.Position) - start;
        mGrip = at >= 0 && at <= length ? at : length / 2;
        Follow(p);
    }

    protected override void OnDrag(Pointer p) => Follow(p);

    void Follow(Pointer p)
    {
        if (!mList.IsAlive() || mList.Bar?.Rect is not { } bar) return;
        var (start, length) = Along(Rect.Box);
        float free = length - Along(bar.Box).Length;
        if (free <= 0) return;
        float share = (Along(p.Position) - mGrip - start) / free;
        mList.Place = mList.Vertical ? new(mList.Place.X, share) : new(share, mList.Place.Y);
    }

    float Along(Vector2 point) => mList!.Vertical ? point.Y : point.X;

    (float Start, float Length) Along(Box box) => mList!.Vertical ? (box.Y, box.Height) : (box.X, box.Width);
}
