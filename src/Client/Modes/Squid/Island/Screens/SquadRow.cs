using Protocol.Rooms;

namespace Client;

/// <summary>Creates cells in one or two centred rows. If there are too many for the width, they stand closer together.</summary>
static class SquadRow
{
    const int kMaxSingleRow = 3, kNameLength = 11;
    const float kMinScale = 0.6f;

    /// <summary>Replaces the cells in a row. Cells that stand closer together are also smaller.</summary>
    /// <param name="pitch">Distance between two cells that have enough space.</param>
    public static List<T> Fill<T>(Node row, Template cell, int count, float pitch, float width) where T : Component
    {
        foreach (var old in row.Children) old.Destroy();
        float step = MathF.Min(pitch, width / Math.Max(1, count));
        var cells = new List<T>();
        for (int place = 0; place < count; place++)
        {
            float x = FromMiddle(place, count) * step;
            cells.Add(Make<T>(row, cell, new(x, 0), size: step / pitch));
        }
        return cells;
    }

    /// <summary>Replaces the cells in a block, which has one row, or two if there are more than three cells.</summary>
    /// <param name="pitch">Distance between two cells that have enough space.</param>
    /// <param name="size">Scale of the cells, and of the distance between the rows. The distance within a row doesn't depend on it.</param>
    public static List<T> FillRows<T>(Node block, Template cell, int count, Vector2 pitch, float width, float size) where T : Component
    {
        foreach (var old in block.Children) old.Destroy();
        int perRow = count <= kMaxSingleRow ? count : (count + 1) / 2;
        float step = MathF.Min(pitch.X, width / Math.Max(1, perRow));
        var cells = new List<T>();
        for (int place = 0; place < count; place++)
        {
            int row = place / perRow;
            int inThisRow = Math.Min(perRow, count - row * perRow);
            float x = FromMiddle(place % perRow, inThisRow) * step;
            float y = -row * pitch.Y * size;
            cells.Add(Make<T>(block, cell, new(x, y), size));
        }
        return cells;
    }

    /// <summary>Distance of a place from the middle of its row, in places; negative to the left.</summary>
    static float FromMiddle(int place, int inRow) => place - (inRow - 1) / 2f;

    static T Make<T>(Node row, Template cell, Vector2 at, float size) where T : Component
    {
        var made = cell.Make(row);
        made.Position = at;
        made.Scale *= MathF.Max(kMinScale, size);
        return made.Get<T>()!;
    }

    /// <summary>Shows a player's figure with an animation, and the name, shortened if it is long.</summary>
    public static void Show(this Skeleton figure, Label name, Player player, string clip, bool loop)
    {
        figure.ShowPlain(player, clip, loop);
        name.Text = ClassicLooks.NameOf(player, kNameLength);
    }
}
