namespace Client;

/// <summary>How I choose a tile: by a drag from my figure, a click on the tile, or the keys of its direction.</summary>
public sealed class CoinFrenzyDragNDrop
{
    const float swipeLength = 0.5f, kReach = 1.1f, kTileWidth = 1.35f, kTileHeight = 1.05f;

    static readonly (string[] Keys, Vector2 Way)[] sKeys =
        [(["A", "Left"], new(-1, 0)), (["W", "Up"], new(0, 1)), (["D", "Right"], new(1, 0)), (["S", "Down"], new(0, -1))];

    Vector2? startPoint;

    /// <summary>Where I drag to just now.</summary>
    public Vector2? Dragged { get; private set; }

    /// <summary>The tile that was chosen in this frame; -1 for a gesture that meant none.</summary>
    /// <param name="tiles">The tiles that I can reach.</param>
    public int? DragAndDrop(Vector2 seat, IReadOnlyDictionary<int, Vector2> tiles)
    {
        foreach (var (keys, way) in sKeys)
            if (keys.Any(GameKeys.WentDown)) return Towards(way, seat, tiles);
        if (Camera.Main is not { } camera) return null;
        var at = camera.ToWorld(Pointer.Main.Position);
        if (Pointer.Main.WentDown && Pointer.Main.Pressed?.Rect is null)
        {
            foreach (var (tile, place) in tiles)
                if (MathF.Abs(at.X - place.X) < kTileWidth && MathF.Abs(at.Y - place.Y) < kTileHeight) return tile;
            if (Vector2.Distance(at, seat + new Vector2(0, 0.5f)) < kReach) startPoint = at;
        }
        Dragged = startPoint is not null ? at : null;
        if (startPoint is not { } from || !Pointer.Main.WentUp) return null;
        (startPoint, Dragged) = (null, null);
        return Vector2.Distance(from, at) <= swipeLength ? null : Towards(at - from, seat, tiles);
    }

    public void Stop() => (startPoint, Dragged) = (null, null);

    /// <summary>The neighbour on that side: what lies more above than beside counts as above.</summary>
    static int Towards(Vector2 way, Vector2 seat, IReadOnlyDictionary<int, Vector2> tiles)
    {
        var main = MathF.Abs(way.X) > MathF.Abs(way.Y) ? new Vector2(MathF.Sign(way.X), 0) : new Vector2(0, MathF.Sign(way.Y));
        foreach (var (tile, place) in tiles)
            if (Vector2.Dot(Vector2.Normalize(place - seat), main) > 0.9f) return tile;
        return -1;
    }
}
