/*
 * Turns the world list into one camera's picture, either painted directly or listed as parts. Both
 * paths first collect the visible graphics and canvases into a reused array and sort it, so the
 * parts come in the order in which they would be painted. Entries refer to the world list by
 * index, so the list must not change between sorting and the loop that follows. Canvases take one
 * place in that order and are handed to the interface drawing as a whole.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Draws what one camera sees of the world, from back to front.</summary>
sealed class WorldDrawing
{
    /// <summary>A visible graphic or canvas, with everything that decides its drawing order.</summary>
    struct Entry
    {
        internal long Order;
        internal float Z, Y;
        internal int Index;
        internal Matrix3x2 Placing;
    }

    /// <summary>
    /// Compares by sort number, then larger Z first, then larger Y first. The span's sort is
    /// unstable, so the index decides between equals and keeps their order from changing between
    /// frames.
    /// </summary>
    static readonly Comparison<Entry> sBackToFront = (a, b) =>
    {
        if (a.Order != b.Order) return a.Order < b.Order ? -1 : 1;
        if (a.Z != b.Z) return a.Z > b.Z ? -1 : 1;
        if (a.Y != b.Y) return a.Y > b.Y ? -1 : 1;
        return a.Index.CompareTo(b.Index);
    };

    readonly InterfaceDrawing mCanvases = new();
    /// <summary>
    /// Only the first mCount entries are valid; those behind them are left from earlier calls.
    /// </summary>
    Entry[] mEntries = new Entry[1024];
    int mCount;

    internal void Draw(Painter painter, SKCanvas canvas, DrawList list, Camera camera, in Matrix3x2 toPixels, SKRect seen)
    {
        // What the painter still holds lies below the background of this camera.
        painter.Flush();
        // Blended rather than cleared, so a translucent background lets the picture of earlier
        // cameras show through.
        canvas.DrawColor(camera.Background.ToSkia(), SKBlendMode.SrcOver);
        Sort(list, camera, toPixels, seen);
        for (int i = 0; i < mCount; i++)
        {
            ref var entry = ref mEntries[i];
            var thing = list.World[entry.Index];
            float alpha = thing.Fade?.Alpha ?? 1;
            if (thing.Canvas != null)
            {
                mCanvases.Draw(painter, canvas, thing.Canvas, toPixels, seen, alpha);
                continue;
            }
            painter.Alpha = alpha;
            painter.Place(entry.Placing, size: default, inInterface: false);
            painter.Draw(thing.Graphic!);
        }
        // Otherwise the alpha of the last graphic would carry over to whatever is painted next.
        painter.Alpha = 1;
        painter.Flush();
    }

    /// <summary>Adds the visible graphics of the world to the parts, in drawing order.</summary>
    internal void TakeApart(List<FramePart> parts, DrawList list, Camera camera, in Matrix3x2 toPixels, SKRect seen)
    {
        Sort(list, camera, toPixels, seen);
        for (int i = 0; i < mCount; i++)
        {
            var thing = list.World[mEntries[i].Index];
            if (thing.Graphic is { } graphic)
            {
                // Masks only cut what lies on a canvas.
                var item = new DrawList.Item(graphic, thing.Fade, Cut: null, OwnMask: null);
                parts.Add(new(item, toPixels, Alpha: 1, InWorld: true));
            }
            else
            {
                InterfaceDrawing.TakeApart(parts, thing.Canvas!, toPixels, thing.Fade?.Alpha ?? 1, inWorld: true);
            }
        }
    }

    void Sort(DrawList list, Camera camera, in Matrix3x2 toPixels, SKRect seen)
    {
        Collect(list, camera, toPixels, seen);
        mEntries.AsSpan(0, mCount).Sort(sBackToFront);
    }

    /// <summary>
    /// Leaves out canvases without a graphic. Other canvases are not compared with the seen area
    /// here.
    /// </summary>
    void Collect(DrawList list, Camera camera, in Matrix3x2 toPixels, SKRect seen)
    {
        mCount = 0;
        // Each thing adds at most one entry, so Add needs no check of its own.
        if (mEntries.Length < list.World.Count) Array.Resize(ref mEntries, list.World.Count * 2);
        for (int i = 0; i < list.World.Count; i++)
        {
            var thing = list.World[i];
            if ((thing.LayerBit & camera.Sees.Bits) == 0 || thing.Fade is { Alpha: <= InterfaceDrawing.kInvisible }) continue;
            if (thing.Graphic is { } graphic)
            {
                if (graphic.Color.A <= InterfaceDrawing.kInvisible) continue;
                var placing = graphic.Placing * toPixels;
                // Hidden by a scale of 0, as emotes, names and bars often are.
                if (placing.GetDeterminant() == 0) continue;
                if (InterfaceDrawing.Touches(placing, graphic.Extent, seen, graphic.Overhang)) Add(i, thing.Node, sortedBy: graphic, placing);
            }
            // A canvas is sorted by its first graphic.
            else if (thing.Canvas!.FirstOrDefault().Graphic is { } first) Add(i, thing.Node, sortedBy: first, toPixels);
        }
    }

    void Add(int index, Node node, Graphic sortedBy, in Matrix3x2 placing)
    {
        ref var entry = ref mEntries[mCount];
        mCount++;
        entry.Order = sortedBy.SortNumber;
        entry.Z = DepthOf(node);
        // With SortBelow 2, a node at height 5 sorts as 3 and is painted after, thus over, one at
        // 4.
        entry.Y = node.World.Translation.Y - sortedBy.SortBelow;
        entry.Index = index;
        entry.Placing = placing;
    }

    /// <summary>
    /// Sums Z up through the parents, regardless of their scale or rotation: a child at -0.5 under
    /// a parent at 2 gets 1.5 and is painted after it.
    /// </summary>
    static float DepthOf(Node node)
    {
        float z = node.Z;
        for (var above = node.Parent; above != null; above = above.Parent) z += above.Z;
        return z;
    }
}
