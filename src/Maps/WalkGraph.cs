using System.Collections.Concurrent;
using System.Numerics;

namespace Maps;

/// <summary>Where people can walk on a map, with the shortest ways through it.</summary>
public sealed class WalkGraph
{
    /// <summary>Distance between two points of the graph.</summary>
    const float Step = 0.5f;
    /// <summary>Between two free points half a step apart a corner may come this near.</summary>
    const float Tight = 0.42f;
    /// <summary>Fewer points than that between furniture are a nook: nobody walks into it, but the crowd may push somebody there.</summary>
    const int Nook = 4;
    /// <summary>How long the way out of a nook is at most, and how near corners may come to it.</summary>
    const float WayOut = 4, Squeezed = 0.3f;

    readonly Obstacles mObstacles;
    readonly int mLeft, mBottom, mColumns, mRows;
    /// <summary>For each point the number of its island, 0 where nobody can stand.</summary>
    readonly ushort[] mIslands;
    readonly HashSet<int> mNooks = [];
    /// <summary>The first is made with the map, since its tables are large.</summary>
    readonly ConcurrentBag<Search> mSearches;

    internal WalkGraph(MapLayout layout)
    {
        mObstacles = layout.Obstacles;
        var bounds = layout.Bounds;
        (mLeft, mBottom) = ((int)MathF.Floor(bounds.X / Step), (int)MathF.Floor(bounds.Y / Step));
        mColumns = (int)MathF.Ceiling(bounds.Right / Step) - mLeft;
        mRows = (int)MathF.Ceiling(bounds.Top / Step) - mBottom;
        mIslands = new ushort[mColumns * mRows];
        for (int i = 0; i < mIslands.Length; i++)
            if (mObstacles.IsFree(Place(i))) mIslands[i] = ushort.MaxValue;
        NumberIslands();
        mSearches = [new Search(mIslands.Length)];
    }

    /// <summary>The nearest point where somebody can stand, at most <paramref name="within"/> away;
    /// with <paramref name="reachableFrom"/> only one that can be reached from there.</summary>
    public Vector2? Nearest(Vector2 point, float within, Vector2? reachableFrom = null)
    {
        var island = 0;
        if (reachableFrom is { } start)
        {
            var from = StartIndex(start, within);
            if (from < 0) return null;
            island = mIslands[from];
        }
        if (mObstacles.IsFree(point) && (island == 0 || IslandAt(point) == island)) return point;
        var nearest = NearestIndex(point, within, island);
        return nearest < 0 ? null : Place(nearest);
    }

    /// <summary>Fills <paramref name="corners"/> with the way from its start to its end. What lies off the walkable ground
    /// counts as the nearest point on it, up to <paramref name="sample"/> away. What cannot be reached gives the way to the nearest point that can.</summary>
    public PathKind Find(Vector2 from, Vector2 to, List<Vector2> corners, float sample = 10)
    {
        corners.Clear();
        var start = StartIndex(from, sample);
        var end = NearestIndex(to, sample);
        if (start < 0 || end < 0) return PathKind.None;
        var kind = PathKind.Complete;
        if (mIslands[start] != mIslands[end])
        {
            end = NearestIndex(to, float.MaxValue, mIslands[start]);
            kind = PathKind.Partial;
        }
        var last = kind == PathKind.Complete && mObstacles.IsFree(to, Tight) ? to : Place(end);
        corners.Add(from);
        if (!mObstacles.CanWalk(from, last, Tight))
        {
            if (!mSearches.TryTake(out var search)) search = new Search(mIslands.Length);
            var steps = search.Run(this, start, end);
            Straighten(steps, last, corners);
            mSearches.Add(search);
        }
        corners.Add(last);
        return kind;
    }

    /// <summary>Keeps of a way from point to point only where it must bend.</summary>
    void Straighten(List<int> steps, Vector2 last, List<Vector2> corners)
    {
        var anchor = corners[^1];
        if (!mObstacles.CanWalk(anchor, Place(steps[0]), Tight)) corners.Add(anchor = Place(steps[0]));
        for (int i = 1; i <= steps.Count; i++)
        {
            var next = i < steps.Count ? Place(steps[i]) : last;
            if (mObstacles.CanWalk(anchor, next, Tight)) continue;
            anchor = Place(steps[i - 1]);
            if (corners[^1] != anchor) corners.Add(anchor);
        }
    }

    void NumberIslands()
    {
        var open = new Stack<int>();
        ushort number = 0;
        for (int i = 0; i < mIslands.Length; i++)
        {
            if (mIslands[i] != ushort.MaxValue) continue;
            mIslands[i] = ++number;
            open.Push(i);
            int points = 0;
            for (; open.TryPop(out var at); points++)
                foreach (var next in (ReadOnlySpan<int>)[at - 1, at + 1, at - mColumns, at + mColumns])
                {
                    if (next < 0 || next >= mIslands.Length || mIslands[next] != ushort.MaxValue) continue;
                    if (Math.Abs(next % mColumns - at % mColumns) > 1) continue;
                    mIslands[next] = number;
                    open.Push(next);
                }
            if (points < Nook) mNooks.Add(number);
        }
    }

    Vector2 Place(int index) => new((index % mColumns + mLeft + 0.5f) * Step, (index / mColumns + mBottom + 0.5f) * Step);

    int IslandAt(Vector2 point)
    {
        var index = NearestIndex(point, 2 * Step);
        return index < 0 ? 0 : mIslands[index];
    }

    /// <summary>Where a way begins: out of a nook, if he stands in one.</summary>
    int StartIndex(Vector2 from, float within)
    {
        var nearest = NearestIndex(from, within);
        if (nearest < 0 || !mNooks.Contains(mIslands[nearest])) return nearest;
        var beside = NearestIndex(from, WayOut, leaves: true);
        return beside < 0 ? nearest : beside;
    }

    bool LeadsOut(Vector2 from, int index) => !mNooks.Contains(mIslands[index]) && mObstacles.CanWalk(from, Place(index), Squeezed);

    int NearestIndex(Vector2 point, float within, int island = 0, bool leaves = false)
    {
        int column = Math.Clamp((int)MathF.Floor(point.X / Step) - mLeft, 0, mColumns - 1);
        int row = Math.Clamp((int)MathF.Floor(point.Y / Step) - mBottom, 0, mRows - 1);
        int best = -1;
        var nearest = within;
        // ring after ring; a ring begins at least (ring - 1) steps away
        for (int ring = 0; ring <= Math.Max(mColumns, mRows) && (ring - 1) * Step <= nearest; ring++)
            for (int y = Math.Max(0, row - ring); y <= Math.Min(mRows - 1, row + ring); y++)
            {
                var edge = Math.Abs(y - row) == ring;
                for (int x = column - ring; x <= column + ring; x += edge || ring == 0 ? 1 : 2 * ring)
                {
                    if (x < 0 || x >= mColumns) continue;
                    var index = y * mColumns + x;
                    if (mIslands[index] == 0 || (island != 0 && mIslands[index] != island)) continue;
                    var distance = Vector2.Distance(point, Place(index));
                    if (distance <= nearest && (!leaves || LeadsOut(point, index))) (nearest, best) = (distance, index);
                }
            }
        return best;
    }

    /// <summary>One search for the shortest way; kept for the next.</summary>
    sealed class Search(int size)
    {
        const float Diagonal = 1.41421356f;

        readonly float[] mCost = new float[size];
        readonly int[] mFrom = new int[size];
        readonly int[] mRun = new int[size], mDone = new int[size];
        readonly PriorityQueue<int, float> mOpen = new();
        readonly List<int> mSteps = [];
        int mRuns;

        /// <summary>The points from start to end, which must lie on one island.</summary>
        public List<int> Run(WalkGraph graph, int start, int end)
        {
            mRuns++;
            mOpen.Clear();
            mSteps.Clear();
            int columns = graph.mColumns, startX = start % columns, startY = start / columns;
            // backwards, so that the steps come out in order
            Reach(end, end, 0);
            while (mOpen.TryDequeue(out var at, out _))
            {
                if (at == start) break;
                int x = at % columns, y = at / columns;
                if (mDone[at] == mRuns) continue;
                mDone[at] = mRuns;
                bool left = Free(x - 1, y), right = Free(x + 1, y), down = Free(x, y - 1), up = Free(x, y + 1);
                var cost = mCost[at];
                if (left) Reach(at - 1, at, cost + 1);
                if (right) Reach(at + 1, at, cost + 1);
                if (down) Reach(at - columns, at, cost + 1);
                if (up) Reach(at + columns, at, cost + 1);
                if (left && down && Free(x - 1, y - 1)) Reach(at - columns - 1, at, cost + Diagonal);
                if (right && down && Free(x + 1, y - 1)) Reach(at - columns + 1, at, cost + Diagonal);
                if (left && up && Free(x - 1, y + 1)) Reach(at + columns - 1, at, cost + Diagonal);
                if (right && up && Free(x + 1, y + 1)) Reach(at + columns + 1, at, cost + Diagonal);
            }
            for (int at = start; ; at = mFrom[at])
            {
                mSteps.Add(at);
                if (at == end) return mSteps;
            }

            bool Free(int x, int y) => x >= 0 && y >= 0 && x < columns && y < graph.mRows && graph.mIslands[y * columns + x] != 0;

            // a little too pessimistic: the ways get 1 % longer and are found six times sooner
            float Rest(int x, int y)
            {
                int dx = Math.Abs(x - startX), dy = Math.Abs(y - startY);
                return 1.25f * (Math.Max(dx, dy) + (Diagonal - 1) * Math.Min(dx, dy));
            }

            void Reach(int index, int from, float cost)
            {
                if (mRun[index] == mRuns && mCost[index] <= cost) return;
                (mRun[index], mCost[index], mFrom[index]) = (mRuns, cost, from);
                mOpen.Enqueue(index, cost + Rest(index % columns, index / columns));
            }
        }
    }
}
