using System.Numerics;

namespace Maps;

/// <summary>Answers quickly what the solid things of a map stop: steps, shots, sight.</summary>
public sealed class Obstacles
{
    /// <summary>People keep this far from everything solid.</summary>
    public const float Room = 0.5f;
    const float Cell = 3;

    readonly MapBox mBounds, mGrid;
    readonly int mColumns, mRows;
    readonly (MapShape Shape, bool High)[][] mCells;

    internal Obstacles(MapLayout layout)
    {
        mBounds = layout.Bounds;
        mGrid = mBounds.Grown(Cell);
        mColumns = (int)MathF.Ceiling(mGrid.Width / Cell);
        mRows = (int)MathF.Ceiling(mGrid.Height / Cell);
        var cells = new List<(MapShape, bool)>?[mColumns * mRows];
        foreach (var solid in layout.Solids.High) Enter(solid, true);
        foreach (var solid in layout.Solids.Low) Enter(solid, false);
        mCells = cells.Select(c => c?.ToArray() ?? []).ToArray();

        // a shape also stands in the cells that it only comes near, so a way sees all it could touch
        void Enter(MapShape solid, bool high)
        {
            var around = solid.Bounds.Grown(Room);
            for (int y = Row(around.Y); y <= Row(around.Top); y++)
                for (int x = Column(around.X); x <= Column(around.Right); x++)
                    (cells[y * mColumns + x] ??= []).Add((solid, high));
        }
    }

    /// <summary>Can somebody stand here?</summary>
    public bool IsFree(Vector2 point, float room = Room)
    {
        if (!mBounds.Grown(-room).Contains(point)) return false;
        foreach (var (shape, _) in mCells[Row(point.Y) * mColumns + Column(point.X)])
            if (shape.DistanceTo(point) < room) return false;
        return true;
    }

    /// <summary>Is nothing high between the two?</summary>
    public bool CanSee(Vector2 from, Vector2 to) => Share(from, to, highOnly: true) >= 1;

    /// <summary>How far a shot or a look gets on its way, or a step with <paramref name="steps"/>.</summary>
    public Vector2 Reach(Vector2 from, Vector2 to, bool steps = false) => from + (to - from) * Share(from, to, !steps);

    /// <summary>Can somebody walk straight there?</summary>
    public bool CanWalk(Vector2 from, Vector2 to, float room = Room)
    {
        var inside = mBounds.Grown(-room);
        if (!inside.Contains(from) || !inside.Contains(to)) return false;
        var walk = new Cells(this, from, to);
        while (walk.Next(out var cell))
            foreach (var (shape, _) in mCells[cell])
                if (shape.DistanceTo(from, to) < room) return false;
        return true;
    }

    float Share(Vector2 from, Vector2 to, bool highOnly)
    {
        var walk = new Cells(this, from, to);
        var nearest = 1f;
        while (walk.Next(out var cell) && walk.Entered < nearest)
            foreach (var (shape, high) in mCells[cell])
                if ((high || !highOnly) && shape.Enters(from, to) is { } at && at < nearest) nearest = at;
        return nearest;
    }

    int Column(float x) => Math.Clamp((int)((x - mGrid.X) / Cell), 0, mColumns - 1);
    int Row(float y) => Math.Clamp((int)((y - mGrid.Y) / Cell), 0, mRows - 1);

    /// <summary>The cells that a straight way crosses, in order.</summary>
    struct Cells
    {
        readonly int mColumns, mRows, mStepX, mStepY;
        readonly float mDeltaX, mDeltaY;
        int mX, mY;
        float mNextX, mNextY;
        bool mStarted;

        /// <summary>Share of the way at which the current cell begins.</summary>
        public float Entered { get; private set; }

        public Cells(Obstacles map, Vector2 from, Vector2 to)
        {
            (mColumns, mRows) = (map.mColumns, map.mRows);
            var way = to - from;
            float x = (from.X - map.mGrid.X) / Cell, y = (from.Y - map.mGrid.Y) / Cell;
            (mX, mY) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
            (mStepX, mStepY) = (Math.Sign(way.X), Math.Sign(way.Y));
            mDeltaX = mStepX == 0 ? float.PositiveInfinity : Cell / MathF.Abs(way.X);
            mDeltaY = mStepY == 0 ? float.PositiveInfinity : Cell / MathF.Abs(way.Y);
            mNextX = mStepX == 0 ? float.PositiveInfinity : (mStepX > 0 ? mX + 1 - x : x - mX) * mDeltaX;
            mNextY = mStepY == 0 ? float.PositiveInfinity : (mStepY > 0 ? mY + 1 - y : y - mY) * mDeltaY;
        }

        public bool Next(out int cell)
        {
            do
            {
                if (mStarted)
                {
                    Entered = MathF.Min(mNextX, mNextY);
                    if (Entered > 1)
                    {
                        cell = 0;
                        return false;
                    }
                    if (mNextX < mNextY) (mX, mNextX) = (mX + mStepX, mNextX + mDeltaX);
                    else (mY, mNextY) = (mY + mStepY, mNextY + mDeltaY);
                }
                mStarted = true;
            }
            while (mX < 0 || mY < 0 || mX >= mColumns || mY >= mRows);
            cell = mY * mColumns + mX;
            return true;
        }
    }
}
