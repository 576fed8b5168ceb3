namespace Client;

/// <summary>Reads which tile the player chooses: with a drag from their figure, a click on a tile, or a direction key.</summary>
public sealed class CoinFrenzyDragNDrop
{
    const float swipeLength = 0.5f, kGrabRadius = 1.1f, kHalfTileWidth = 1.35f, kHalfTileHeight = 1.05f;

    /// <summary>Minimum dot product of the chosen direction and the direction of a tile.</summary>
    const float kMinAlignment = 0.9f;

    static readonly (string[] Keys, Vector2 Way)[] sKeys =
        [(["A", "Left"], new(-1, 0)), (["W", "Up"], new(0, 1)), (["D", "Right"], new(1, 0)), (["S", "Down"], new(0, -1))];

    Vector2? startPoint;

    /// <summary>World position to which the player is dragging; null without a drag.</summary>
    public Vector2? Dragged { get; private set; }

    /// <summary>Checks the input of this frame for a choice.</summary>
    /// <param name="tiles">World positions of the tiles that the player can reach, by index.</param>
    /// <returns>The chosen tile, -1 if the player chose a direction without one, or null without a choice.</returns>
    public int? DragAndDrop(Vector2 seat, IReadOnlyDictionary<int, Vector2> tiles)
    {
        foreach (var (keys, way) in sKeys)
            if (keys.Any(GameKeys.WentDown)) return Towards(way, seat, tiles);
        if (Camera.Main is not { } camera) return null;
        var at = camera.ToWorld(Pointer.Main.Position);
        bool isOnInterface = Pointer.Main.Pressed?.Rect is not null;
        if (Pointer.Main.WentDown && !isOnInterface)
        {
            if (TileAt(at, tiles) is { } clicked) return clicked;
            var middleOfFigure = seat + new Vector2(0, 0.5f);
            if (Vector2.Distance(at, middleOfFigure) < kGrabRadius) startPoint = at;
        }
        if (startPoint is not { } from) return null;
        Dragged = at;
        if (!Pointer.Main.WentUp) return null;
        Stop();
        bool isLongEnough = Vector2.Distance(from, at) > swipeLength;
        return isLongEnough ? Towards(at - from, seat, tiles) : null;
    }

    static int? TileAt(Vector2 at, IReadOnlyDictionary<int, Vector2> tiles)
    {
        foreach (var (tile, place) in tiles)
            if (MathF.Abs(at.X - place.X) < kHalfTileWidth && MathF.Abs(at.Y - place.Y) < kHalfTileHeight) return tile;
        return null;
    }

    public void Stop()
    {
        startPoint = null;
        Dragged = null;
    }

    /// <summary>Returns the tile next to the seat in the given direction, rounded to left, right, up or down; -1 if there is none.</summary>
    static int Towards(Vector2 way, Vector2 seat, IReadOnlyDictionary<int, Vector2> tiles)
    {
        var main = MathF.Abs(way.X) > MathF.Abs(way.Y) ? new Vector2(MathF.Sign(way.X), 0) : new Vector2(0, MathF.Sign(way.Y));
        foreach (var (tile, place) in tiles)
            if (Vector2.Dot(Vector2.Normalize(place - seat), main) > kMinAlignment) return tile;
        return -1;
    }
}
