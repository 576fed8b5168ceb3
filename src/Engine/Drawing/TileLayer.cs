using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Pictures on a grid of cells, one unit wide each.</summary>
public class TileLayer : Graphic
{
    /// <summary>Tiles are drawn with so many picture units to a cell.</summary>
    const float kCell = 128;

    readonly record struct Tile(Sprite Sprite, float Angle, Color Color);

    readonly SortedDictionary<(int Row, int X), Tile> mTiles = [];
    Box? mCells;

    /// <summary>From the lowest used cell to beyond the highest.</summary>
    public Box Cells => mCells ??= Measure();

    /// <param name="tile">Null empties the cell.</param>
    /// <param name="angle">Degrees counter-clockwise.</param>
    public void Set(int x, int y, Sprite? tile, float angle = 0, Color? color = null)
    {
        mCells = null;
        // rows farther up are drawn first: what stands on a cell covers the one behind it
        if (tile == null) mTiles.Remove((-y, x));
        else mTiles[(-y, x)] = new(tile, angle, color ?? Color.White);
    }

    public Sprite? At(int x, int y) => mTiles.TryGetValue((-y, x), out var tile) ? tile.Sprite : null;

    /// <summary>The middle of a cell in the node's axes.</summary>
    public Vector2 Place(int x, int y) => new(x + .5f, y + .5f);

    internal override SKRect Extent
    {
        get
        {
            var cells = Cells;
            return new(cells.X * kUnit, -(cells.Y + cells.Height) * kUnit, (cells.X + cells.Width) * kUnit, -cells.Y * kUnit);
        }
    }

    internal override float Overhang => kUnit * 2;

    internal override void Paint(Painter painter)
    {
        foreach (var ((row, x), tile) in mTiles)
        {
            var sprite = tile.Sprite;
            var (sin, cos) = MathF.SinCos(-tile.Angle * MathF.PI / 180);
            float scale = kUnit / kCell;
            var axes = new Matrix3x2(cos * scale, sin * scale, -sin * scale, cos * scale, (x + .5f) * kUnit, (row - .5f) * kUnit);
            // whatever its own 0,0, a tile lies with its middle on that of the cell
            axes = Matrix3x2.CreateTranslation(-sprite.Full.MidX, -sprite.Full.MidY) * axes;
            painter.Quad(sprite.Texture, sprite.Area, sprite.Box, axes, Color * tile.Color);
        }
    }

    Box Measure()
    {
        if (mTiles.Count == 0) return default;
        int left = mTiles.Keys.Min(k => k.X), right = mTiles.Keys.Max(k => k.X), bottom = mTiles.Keys.Min(k => -k.Row), top = mTiles.Keys.Max(k => -k.Row);
        return new(left, bottom, right - left + 1, top - bottom + 1);
    }
}
