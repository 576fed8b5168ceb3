using System.Numerics;

namespace Engine;

/// <summary>The track of a scroll bar. The mouse can drag the bar, or press beside it to move it there.</summary>
sealed class ScrollTrack : Component
{
    // Space around the narrow track that reacts to the mouse too.
    const float kMargin = 4;

    Touch mTouch = null!;
    ScrollView? mList;

    /// <summary>Distance from the start of the bar to the point at which the mouse holds it.</summary>
    float mGrip;

    /// <summary>Adapts the track to the visible list. Several lists can share one bar.</summary>
    internal void Serve(ScrollView list)
    {
        mList = list;
        var size = Rect.Size;
        mTouch.Offset = (new Vector2(0.5f) - Rect.Pivot) * size;
        mTouch.Size = size + new Vector2(2 * kMargin);
        // Fingers drag the list itself.
        mTouch.Enabled = !PlayedBy.Touch;
    }

    protected override void OnCreated() => mTouch = Node.Get<Touch>() ?? Node.Add<Touch>();

    protected override void OnPointerDown(Pointer p)
    {
        if (!mList.IsAlive() || mList.Bar?.Rect is not { } bar) return;
        var (barStart, barLength) = Along(bar.Box);
        float fromStart = Along(p.Position) - barStart;
        bool isOnBar = fromStart >= 0 && fromStart <= barLength;
        // A press beside the bar moves its middle there.
        mGrip = isOnBar ? fromStart : barLength / 2;
        Follow(p);
    }

    protected override void OnDrag(Pointer p) => Follow(p);

    void Follow(Pointer p)
    {
        if (!mList.IsAlive() || mList.Bar?.Rect is not { } bar) return;
        var (trackStart, trackLength) = Along(Rect.Box);
        float freeLength = trackLength - Along(bar.Box).Length;
        if (freeLength <= 0) return;
        float share = (Along(p.Position) - mGrip - trackStart) / freeLength;
        mList.Place = mList.Vertical ? new(mList.Place.X, share) : new(share, mList.Place.Y);
    }

    float Along(Vector2 point) => mList!.Vertical ? point.Y : point.X;

    (float Start, float Length) Along(Box box) => mList!.Vertical ? (box.Y, box.Height) : (box.X, box.Width);
}
