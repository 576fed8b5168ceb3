/*
 * Limits drawing to one side of the outline of a sight. Start takes over an outline in pixels;
 * Switch then sets, keeps or removes the clip for the next thing, and needs none if that lies
 * wholly on the wanted side. The clip in force is remembered in mNow, so saves and restores made
 * on the canvas between calls must balance.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Lets things of the world show only inside, or only outside, of what can be seen from one place.</summary>
sealed class SightClip
{
    enum Side { Anywhere, Inside, Outside }

    /// <summary>
    /// Only the first mCount entries are valid. The array is kept for later outlines and may be
    /// longer.
    /// </summary>
    Vector2[] mPoints = [];
    int mCount;
    Layers mHides;
    SKPath? mPath;
    Side mNow;

    internal void Start(List<Sight> sights, in Matrix3x2 toPixels)
    {
        mPath?.Dispose();
        (mPath, mCount, mHides, mNow) = (null, 0, default, Side.Anywhere);
        // The first sight with at least three points counts; without one, mCount stays 0 and
        // nothing is clipped.
        foreach (var sight in sights)
        {
            if (sight.Points.Length < 3) continue;
            if (mPoints.Length < sight.Points.Length) mPoints = new Vector2[sight.Points.Length * 2];
            mCount = sight.Points.Length;
            for (int i = 0; i < mCount; i++) mPoints[i] = Vector2.Transform(sight.Points[i], toPixels);
            mHides = sight.Hides;
            return;
        }
    }

    /// <summary>Makes the canvas ready for the next thing; false if nothing of it would show.</summary>
    internal bool Switch(Painter painter, SKCanvas canvas, in DrawList.Thing thing, in Matrix3x2 placing)
    {
        var wanted = WantedSide(thing);
        if (wanted != Side.Anywhere && thing.Graphic is { } graphic && !graphic.Extent.IsEmpty)
        {
            // nearly all things lie wholly on one side, and clipping each would break up the batches
            var side = SideOf(graphic.Extent, placing);
            // Both shortcuts rely on the outline not touching the bounds. A thing on the wrong
            // side is refused before canvas or mNow change.
            if (side == wanted) wanted = Side.Anywhere;
            else if (side != Side.Anywhere) return false;
        }
        if (wanted == mNow) return true;
        // What is batched so far belongs under the old clip, so it must be drawn before that
        // changes.
        painter.Flush();
        if (mNow != Side.Anywhere) canvas.Restore();
        if (wanted != Side.Anywhere)
        {
            canvas.Save();
            canvas.ClipPath(mPath ??= MakePath(), wanted == Side.Inside ? SKClipOperation.Intersect : SKClipOperation.Difference, true);
        }
        mNow = wanted;
        return true;
    }

    Side WantedSide(in DrawList.Thing thing)
    {
        if (mCount == 0) return Side.Anywhere;
        if (thing.Graphic?.Masking == Masking.Outside) return Side.Outside;
        return thing.Graphic?.Masking == Masking.Inside || (thing.LayerBit & mHides.Bits) != 0 ? Side.Inside : Side.Anywhere;
    }

    /// <summary>Anywhere: the outline crosses it.</summary>
    Side SideOf(SKRect box, in Matrix3x2 placing)
    {
        // Under a rotation, the upright bounds of the four corners are larger than the box. That
        // can cause a needless clip, but not a wrong side.
        var (a, b) = (Vector2.Transform(new(box.Left, box.Top), placing), Vector2.Transform(new(box.Right, box.Bottom), placing));
        var (c, d) = (Vector2.Transform(new(box.Right, box.Top), placing), Vector2.Transform(new(box.Left, box.Bottom), placing));
        var (min, max) = (Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
        bool inside = false;
        var from = mPoints[mCount - 1];
        for (int i = 0; i < mCount; i++)
        {
            var to = mPoints[i];
            if (Crosses(from, to, min, max)) return Side.Anywhere;
            // No edge touches the bounds, so one corner decides for all: an odd number of edges to
            // its right means inside.
            if ((from.Y > min.Y) != (to.Y > min.Y) && min.X < (to.X - from.X) * (min.Y - from.Y) / (to.Y - from.Y) + from.X) inside = !inside;
            from = to;
        }
        return inside ? Side.Inside : Side.Outside;
    }

    // Cuts the line to the box, one pair of sides after the other.
    static bool Crosses(Vector2 from, Vector2 to, Vector2 min, Vector2 max)
    {
        float start = 0, end = 1;
        for (int axis = 0; axis < 2; axis++)
        {
            float at = from[axis], way = to[axis] - at;
            if (way == 0)
            {
                if (at < min[axis] || at > max[axis]) return false;
                continue;
            }
            // Shares of the line at which it meets the two sides. From (0, 0) to (10, 10), a box
            // with x 6 to 8 and y 1 to 3 gives .6 to .8, then .1 to .3; .6 > .3, so the line
            // misses it.
            float a = (min[axis] - at) / way, b = (max[axis] - at) / way;
            start = Math.Max(start, Math.Min(a, b));
            end = Math.Min(end, Math.Max(a, b));
            if (start > end) return false;
        }
        return true;
    }

    SKPath MakePath()
    {
        var points = new SKPoint[mCount];
        for (int i = 0; i < mCount; i++) points[i] = new(mPoints[i].X, mPoints[i].Y);
        using var builder = new SKPathBuilder();
        builder.AddPoly(points, true);
        return builder.Detach();
    }
}
