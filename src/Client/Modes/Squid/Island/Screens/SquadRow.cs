using Protocol.Rooms;

namespace Client;

/// <summary>Stands things in a row, or in two, closer together the more they are.</summary>
static class SquadRow
{
    public static List<T> Fill<T>(Node row, Template cell, int count, float pitch, float width) where T : Component
    {
        foreach (var old in row.Children) old.Destroy();
        float step = MathF.Min(pitch, width / Math.Max(1, count));
        return [.. Enumerable.Range(0, count).Select(place => Make<T>(row, cell, new((place - (count - 1) / 2f) * step, 0), step / pitch))];
    }

    /// <summary>Both squads face each other in rows of so many.</summary>
    public static List<T> FillRows<T>(Node block, Template cell, int count, int inRow, Vector2 pitch, float size) where T : Component
    {
        foreach (var old in block.Children) old.Destroy();
        return [.. Enumerable.Range(0, count).Select(place =>
            Make<T>(block, cell, new Vector2(place % inRow - (inRow - 1) / 2f, -(place / inRow)) * pitch * size, size))];
    }

    static T Make<T>(Node row, Template cell, Vector2 at, float size) where T : Component
    {
        var made = cell.Make(row);
        made.Position = at;
        made.Scale *= MathF.Max(0.6f, size);
        return made.Get<T>()!;
    }

    /// <summary>All that a squad's figure shows at once.</summary>
    public static void Show(this Skeleton figure, Label name, Player player, string clip, bool loop)
    {
        figure.ShowPlain(player, clip, loop);
        name.Text = ClassicLooks.NameOf(player, 11);
    }
}
