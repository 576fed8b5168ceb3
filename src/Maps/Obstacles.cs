using System.Numerics;

namespace Maps;

/// <summary>Answers quickly whether the solid shapes of a map stop a step, a shot or a view.</summary>
public sealed class Obstacles
{
    /// <summary>Distance that figures usually keep from everything solid.</summary>
    public const float Clearance = 0.5f;
    /// <summary>Side length of the grid's cells, in world units. Each cell lists the solid shapes in or near it, so that they are found quickly.</summary>
    const float kCellSize = 3;

    readonly MapBox mBounds, mGrid;
    readonly int mColumns, mRows;
    readonly (MapShape Shape, bool High)[][] mCells;

    internal Obstacles(MapLayout layout)
    {
        mBounds = layout.Bounds;
        // Solids at the edge of a map may stick out of its bounds.
        mGrid = mBounds.Grown(kCellSize);
        mColumns = (int)MathF.Ceiling(mGrid.Width / kCellSize);
        mRows = (int)MathF.Ceiling(mGrid.Height / kCellSize);
        var cells = new List<(MapShape, bool)>?[mColumns * mRows];
        foreach (var solid in layout.Solids.High) Enter(solid, high: true);
        foreach (var solid in layout.Solids.Low) Enter(solid, high: false);
        mCells = cells.Select(c => c?.ToArray() ?? []).ToArray();

        // A shape is also listed in cells that it only comes near. So the cells along a path have all shapes that a figure could touch there.
        void Enter(MapShape solid, bool high)
        {
            var around = solid.Bounds.Grown(Clearance);
            for (int y = Row(around.Y); y <= Row(around.Top); y++)
                for (int x = Column(around.X); x <= Column(around.Right); x++)
                    (cells[y * mColumns + x] ??= []).Add((solid, high));
        }
    }

    /// <summary>Whether a figure can stand at this point.</summary>
    public bool IsFree(Vector2 point, float clearance = Clearance)
    {
        if (!mBounds.Grown(-clearance).Contains(point)) return false;
        foreach (var (shape, _) in mCells[Row(point.Y) * mColumns + Column(point.X)])
            if (shape.DistanceTo(point) < clearance) return false;
        return true;
    }

    /// <summary>Whether there is no high solid between the two points.</summary>
    public bool CanSee(Vector2 from, Vector2 to) => Share(from, to, highOnly: true) >= 1;

    /// <summary>
    /// Returns the point at which a high solid stops a shot or a view, or <paramref name="to"/> if none does. With <paramref name="lowToo"/>, low solids
    /// count, too.
    /// </summary>
    public Vector2 Reach(Vector2 from, Vector2 to, bool lowToo = false) => from + (to - from) * Share(from, to, highOnly: !lowToo);

    /// <summary>Whether a figure can walk in a straight line from one point to the other.</summary>
    public bool CanWalk(Vector2 from, Vector2 to, float clearance = Clearance)
    {
        var inside = mBounds.Grown(-clearance);
        if (!inside.Contains(from) || !inside.Contains(to)) return false;
        var walk = new Cells(this, from, to);
        while (walk.Next(out var cell))
            foreach (var (shape, _) in mCells[cell])
                if (shape.DistanceTo(from, to) < clearance) return false;
        return true;
    }

    /// <summary>Share of a straight path up to the first solid; 1 if there is none.</summary>
    float Share(Vector2 from, Vector2 to, bool highOnly)
    {
        var walk = new Cells(this, from, to);
        var nearest = 1f;
        while (walk.Next(out var cell) && walk.Entered < nearest)
        {
            foreach (var (shape, high) in mCells[cell])
            {
                if (highOnly && !high) continue;
                if (shape.Enters(from, to) is { } at && at < nearest) nearest = at;
            }
        }
        return nearest;
    }

    int Column(float x) => Math.Clamp((int)((x - mGrid.X) / kCellSize), 0, mColumns - 1);
    int Row(float y) => Math.Clamp((int)((y - mGrid.Y) / kCellSize), 0, mRows - 1);

    /// <summary>Enumerates the cells that a straight path crosses, in their order.</summary>
    struct Cells
    {
        readonly int mColumns, mRows, mStepX, mStepY;

        /// <summary>Share of the path that it takes to cross one column, and to cross one row.</summary>
        readonly float mDeltaX, mDeltaY;
        int mX, mY;

        /// <summary>Share of the path at which it enters the next column, and the next row.</summary>
        float mNextX, mNextY;
        bool mStarted;

        /// <summary>Share of the path at which it enters the current cell.</summary>
        public float Entered { get; private set; }

        public Cells(Obstacles map, Vector2 from, Vector2 to)
        {
            mColumns = map.mColumns;
            mRows = map.mRows;
            var way = to - from;
            float x = (from.X - map.mGrid.X) / kCellSize, y = (from.Y - map.mGrid.Y) / kCellSize;
            mX = (int)MathF.Floor(x);
            mY = (int)MathF.Floor(y);
            mStepX = Math.Sign(way.X);
            mStepY = Math.Sign(way.Y);
            mDeltaX = mStepX == 0 ? float.PositiveInfinity : kCellSize / MathF.Abs(way.X);
            mDeltaY = mStepY == 0 ? float.PositiveInfinity : kCellSize / MathF.Abs(way.Y);
            mNextX = FirstEdge(mStepX, mX, x, mDeltaX);
            mNextY = FirstEdge(mStepY, mY, y, mDeltaY);
        }

        bool IsOnGrid => mX >= 0 && mY >= 0 && mX < mColumns && mY < mRows;

        public bool Next(out int cell)
        {
            cell = 0;
            // The first call stays in the cell where the path begins.
            if (mStarted && !MoveOn()) return false;
            mStarted = true;
            // Cells outside the grid are skipped.
            while (!IsOnGrid)
                if (!MoveOn()) return false;
            cell = mY * mColumns + mX;
            return true;
        }

        /// <summary>Moves on to the next cell of the path. Returns false if the path ends before it.</summary>
        bool MoveOn()
        {
            Entered = MathF.Min(mNextX, mNextY);
            if (Entered > 1) return false;
            if (mNextX < mNextY)
            {
                mX += mStepX;
                mNextX += mDeltaX;
            }
            else
            {
                mY += mStepY;
                mNextY += mDeltaY;
            }
            return true;
        }

        /// <summary>Share of the path at which it leaves its first cell along one axis; infinite if it never moves along that axis.</summary>
        static float FirstEdge(int step, int cell, float start, float sharePerCell)
        {
            if (step == 0) return float.PositiveInfinity;
            float rest = step > 0 ? cell + 1 - start : start - cell;
            return rest * sharePerCell;
        }
    }
}
