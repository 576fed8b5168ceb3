using System.Collections.Concurrent;
using System.Numerics;

namespace Maps;

/// <summary>Knows where figures can walk on a map, and finds short paths.</summary>
public sealed class WalkGraph
{
    /// <summary>Distance between neighbouring points of the graph.</summary>
    const float kStep = 0.5f;
    /// <summary>Distance that paths keep from solids. Free points keep a larger one, since a path between two of them may pass closer to a corner.</summary>
    const float kPathClearance = 0.42f;
    /// <summary>
    /// An area of fewer connected points than this counts as a nook between furniture. No path leads into a nook, but a crowd may push a figure there.
    /// </summary>
    const int kNookSize = 4;
    /// <summary>Greatest length of the way out of a nook, and the distance that it keeps from solids.</summary>
    const float kMaxWayOut = 4, kWayOutClearance = 0.3f;
    /// <summary>Marks a free point whose island hasn't been numbered yet.</summary>
    const ushort kUnnumbered = ushort.MaxValue;

    readonly Obstacles mObstacles;
    readonly int mLeft, mBottom, mColumns, mRows;
    /// <summary>Number of the island (connected area) to which each point belongs; 0 where nobody can stand.</summary>
    readonly ushort[] mIslands;
    /// <summary>Numbers of the islands that are only nooks.</summary>
    readonly HashSet<int> mNooks = [];
    /// <summary>Searches that aren't running, to be used again. The first is created with the graph, since its tables are large.</summary>
    readonly ConcurrentBag<Search> mSearches;

    internal WalkGraph(MapLayout layout)
    {
        mObstacles = layout.Obstacles;
        var bounds = layout.Bounds;
        mLeft = (int)MathF.Floor(bounds.X / kStep);
        mBottom = (int)MathF.Floor(bounds.Y / kStep);
        mColumns = (int)MathF.Ceiling(bounds.Right / kStep) - mLeft;
        mRows = (int)MathF.Ceiling(bounds.Top / kStep) - mBottom;
        mIslands = new ushort[mColumns * mRows];
        for (int i = 0; i < mIslands.Length; i++)
            if (mObstacles.IsFree(Place(i))) mIslands[i] = kUnnumbered;
        NumberIslands();
        mSearches = [new Search(mIslands.Length)];
    }

    /// <summary>
    /// Returns the nearest point where a figure can stand, at most <paramref name="within"/> away; null if there is none. With
    /// <paramref name="reachableFrom"/>, only points that can be reached from there count.
    /// </summary>
    public Vector2? Nearest(Vector2 point, float within, Vector2? reachableFrom = null)
    {
        int? island = null;
        if (reachableFrom is { } start)
        {
            var from = StartIndex(start, within);
            if (from < 0) return null;
            island = mIslands[from];
        }
        if (mObstacles.IsFree(point) && (island is null || IslandAt(point) == island)) return point;
        var nearest = NearestIndex(point, within, island);
        return nearest < 0 ? null : Place(nearest);
    }

    /// <summary>
    /// Finds a short path and fills <paramref name="corners"/> with it, including start and end. If the destination can't be reached, the path leads to the
    /// nearest point that can. There is no path if either end is more than <paramref name="sample"/> away from the walkable ground.
    /// </summary>
    public PathKind Find(Vector2 from, Vector2 to, List<Vector2> corners, float sample = 10)
    {
        corners.Clear();
        var start = StartIndex(from, sample);
        var goal = NearestIndex(to, sample);
        if (start < 0 || goal < 0) return PathKind.None;
        bool isReachable = mIslands[start] == mIslands[goal];
        int end = isReachable ? goal : NearestIndex(to, within: float.MaxValue, island: mIslands[start]);
        var last = isReachable && mObstacles.IsFree(to, kPathClearance) ? to : Place(end);
        corners.Add(from);
        if (!mObstacles.CanWalk(from, last, kPathClearance))
        {
            if (!mSearches.TryTake(out var search)) search = new Search(mIslands.Length);
            var steps = search.Run(this, start, end);
            Straighten(steps, last, corners);
            mSearches.Add(search);
        }
        corners.Add(last);
        return isReachable ? PathKind.Complete : PathKind.Partial;
    }

    /// <summary>Adds to the corners only those points of a path at which it must bend.</summary>
    void Straighten(List<int> steps, Vector2 last, List<Vector2> corners)
    {
        var anchor = corners[^1];
        var previous = Place(steps[0]);
        // A figure that stands too close to a solid goes to the first point of the path before anything else.
        if (!mObstacles.CanWalk(anchor, previous, kPathClearance))
        {
            corners.Add(previous);
            anchor = previous;
        }
        for (int i = 1; i < steps.Count; i++) ContinueTo(Place(steps[i]));
        ContinueTo(last);

        // If the next point can't be reached straight from the last corner, the path bends at the point before it.
        void ContinueTo(Vector2 next)
        {
            if (!mObstacles.CanWalk(anchor, next, kPathClearance))
            {
                anchor = previous;
                // The first point of the path may be a corner already.
                if (corners[^1] != anchor) corners.Add(anchor);
            }
            previous = next;
        }
    }

    void NumberIslands()
    {
        ushort number = 0;
        for (int i = 0; i < mIslands.Length; i++)
        {
            if (mIslands[i] != kUnnumbered) continue;
            number++;
            int points = NumberIsland(i, number);
            if (points < kNookSize) mNooks.Add(number);
        }
    }

    /// <summary>Gives the number to a point and all that are connected with it. Returns how many they are.</summary>
    int NumberIsland(int first, ushort number)
    {
        int points = 0;
        var open = new Stack<int>();
        mIslands[first] = number;
        open.Push(first);
        while (open.TryPop(out var at))
        {
            points++;
            foreach (var next in (ReadOnlySpan<int>)[at - 1, at + 1, at - mColumns, at + mColumns])
            {
                if (next < 0 || next >= mIslands.Length || mIslands[next] != kUnnumbered) continue;
                // At the edge of the map, the next index belongs to the opposite end of another row.
                if (Math.Abs(next % mColumns - at % mColumns) > 1) continue;
                mIslands[next] = number;
                open.Push(next);
            }
        }
        return points;
    }

    Vector2 Place(int index)
    {
        int column = index % mColumns + mLeft;
        int row = index / mColumns + mBottom;
        return new Vector2((column + 0.5f) * kStep, (row + 0.5f) * kStep);
    }

    int IslandAt(Vector2 point)
    {
        var index = NearestIndex(point, 2 * kStep);
        return index < 0 ? 0 : mIslands[index];
    }

    /// <summary>Index of the point at which a path begins. In a nook, this is the nearest point outside to which a figure can squeeze, if any.</summary>
    int StartIndex(Vector2 from, float within)
    {
        var nearest = NearestIndex(from, within);
        if (nearest < 0 || !mNooks.Contains(mIslands[nearest])) return nearest;
        var beside = NearestIndex(from, kMaxWayOut, mustLeadOut: true);
        return beside < 0 ? nearest : beside;
    }

    bool LeadsOut(Vector2 from, int index) => !mNooks.Contains(mIslands[index]) && mObstacles.CanWalk(from, Place(index), kWayOutClearance);

    /// <summary>Index of the nearest free point; -1 if there is none.</summary>
    /// <param name="island">Number of the island on which the point must be; null for any.</param>
    int NearestIndex(Vector2 point, float within, int? island = null, bool mustLeadOut = false)
    {
        int column = Math.Clamp((int)MathF.Floor(point.X / kStep) - mLeft, 0, mColumns - 1);
        int row = Math.Clamp((int)MathF.Floor(point.Y / kStep) - mBottom, 0, mRows - 1);
        int best = -1;
        float maxDistance = within; // Shrinks to the distance of the best point.
        int lastRing = Math.Max(mColumns, mRows);
        for (int ring = 0; ring <= lastRing; ring++)
        {
            // All points of this ring are at least this far away, and those of the next rings even farther.
            float minDistance = (ring - 1) * kStep;
            if (minDistance > maxDistance) break;
            SearchRing(ring);
        }
        return best;

        void SearchRing(int ring)
        {
            int left = column - ring, right = column + ring;
            for (int y = Math.Max(0, row - ring); y <= Math.Min(mRows - 1, row + ring); y++)
            {
                bool isFirstOrLastRow = Math.Abs(y - row) == ring;
                if (isFirstOrLastRow)
                {
                    for (int x = left; x <= right; x++) KeepIfNearest(x, y);
                }
                else
                {
                    KeepIfNearest(left, y);
                    KeepIfNearest(right, y);
                }
            }
        }

        void KeepIfNearest(int x, int y)
        {
            if (x < 0 || x >= mColumns) return;
            int index = y * mColumns + x;
            bool isWanted = island is null ? mIslands[index] != 0 : mIslands[index] == island;
            if (!isWanted) return;
            float distance = Vector2.Distance(point, Place(index));
            if (distance <= maxDistance && (!mustLeadOut || LeadsOut(point, index)))
            {
                maxDistance = distance;
                best = index;
            }
        }
    }

    /// <summary>Searches for a short path. Its tables are reused by the next search.</summary>
    sealed class Search(int size)
    {
        const float Diagonal = 1.41421356f;

        /// <summary>Length of the best known path from each point to the end, in steps.</summary>
        readonly float[] mCost = new float[size];
        /// <summary>The point that follows each point on its best known path to the end.</summary>
        readonly int[] mNext = new int[size];
        /// <summary>Number of the last search that has reached each point, and of the last one that has finished it. So no table has to be cleared.</summary>
        readonly int[] mRun = new int[size], mDone = new int[size];
        readonly PriorityQueue<int, float> mOpen = new();
        readonly List<int> mSteps = [];
        int mRuns;

        /// <summary>Finds a short path and returns the indices of its points, from start to end. Both must be on the same island.</summary>
        public List<int> Run(WalkGraph graph, int start, int end)
        {
            mRuns++;
            mOpen.Clear();
            mSteps.Clear();
            int columns = graph.mColumns, startX = start % columns, startY = start / columns;
            // Searches backwards, so that the steps come out in order.
            Reach(end, next: end, cost: 0);
            while (mOpen.TryDequeue(out var at, out _) && at != start)
            {
                if (mDone[at] == mRuns) continue;
                mDone[at] = mRuns;
                ReachNeighbours(at);
            }
            for (int at = start; at != end; at = mNext[at]) mSteps.Add(at);
            mSteps.Add(end);
            return mSteps;

            void ReachNeighbours(int at)
            {
                int x = at % columns, y = at / columns;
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

            bool Free(int x, int y)
            {
                bool isOnMap = x >= 0 && y >= 0 && x < columns && y < graph.mRows;
                return isOnMap && graph.mIslands[y * columns + x] != 0;
            }

            // This estimate is a little too high on purpose: paths get 1 % longer, but are found six times faster.
            float EstimateRest(int x, int y)
            {
                int dx = Math.Abs(x - startX), dy = Math.Abs(y - startY);
                // Diagonal steps as far as possible, then straight ones.
                float shortest = Math.Max(dx, dy) + (Diagonal - 1) * Math.Min(dx, dy);
                return 1.25f * shortest;
            }

            void Reach(int index, int next, float cost)
            {
                if (mRun[index] == mRuns && mCost[index] <= cost) return;
                mRun[index] = mRuns;
                mCost[index] = cost;
                mNext[index] = next;
                mOpen.Enqueue(index, cost + EstimateRest(index % columns, index / columns));
            }
        }
    }
}
