using Protocol.Rooms;

namespace Client;

/// <summary>Arranges cells in one or two rows. The more cells there are, the closer together they stand.</summary>
static class SquadRow
{
    const int kMaxSingleRow = 3;

    public static List<T> Fill<T>(Node row, Template cell, int count, float pitch, float width) where T : Component
    {
        foreach (var old in row.Children) old.Destroy();
        float step = MathF.Min(pitch, width / Math.Max(1, count));
        return [.. Enumerable.Range(0, count).Select(place => Make<T>(row, cell, new((place - (count - 1) / 2f) * step, 0), step / pitch))];
    }

    /// <summary>Arranges the cells in a centred row, or in two if there are more than three.</summary>
    public static List<T> FillRows<T>(Node block, Template cell, int count, Vector2 pitch, float width, float size) where T : Component
    {
        foreach (var old in block.Children) old.Destroy();
        int inRow = count <= kMaxSingleRow ? count : (count + 1) / 2;
        float step = MathF.Min(pitch.X, width / Math.Max(1, inRow));
        return [.. Enumerable.Range(0, count).Select(place =>
        {
            int row = place / inRow, inThisRow = Math.Min(inRow, count - row * inRow);
            return Make<T>(block, cell, new((place % inRow - (inThisRow - 1) / 2f) * step, -row * pitch.Y * size), size);
        })];
    }

    static T Make<T>(Node row, Template cell, Vector2 at, float size) where T : Component
    {
        var made = cell.Make(row);
        made.Position = at;
        made.Scale *= MathF.Max(0.6f, size);
        return made.Get<T>()!;
    }

    public static void Show(this Skeleton figure, Label name, Player player, string clip, bool loop)
    {
        figure.ShowPlain(player, clip, loop);
        name.Text = ClassicLooks.NameOf(player, 11);
    }
}
