using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A grid of tiles. Each cell is one world unit wide.</summary>
public class TileLayer : Graphic
{
    /// <summary>Width of a sprite that fills one cell.</summary>
    const float kTileWidth = 128;

    readonly record struct Tile(Sprite Sprite, float Angle, Color Color);

    readonly SortedDictionary<(int Row, int X), Tile> mTiles = [];
    Box? mCells;

    /// <summary>The area of all used cells, counted in cells.</summary>
    public Box Cells => mCells ??= Measure();

    /// <param name="tile">The new tile; null to empty the cell.</param>
    /// <param name="angle">Degrees counter-clockwise.</param>
    public void Set(int x, int y, Sprite? tile, float angle = 0, Color? color = null)
    {
        mCells = null;
        // Upper rows are drawn first, so that tall tiles cover those behind them.
        if (tile == null) mTiles.Remove((-y, x));
        else mTiles[(-y, x)] = new(tile, angle, color ?? Color.White);
    }

    public Sprite? At(int x, int y) => mTiles.TryGetValue((-y, x), out var tile) ? tile.Sprite : null;

    /// <summary>Centre of a cell in the node's own coordinates.</summary>
    public Vector2 Place(int x, int y) => new(x + .5f, y + .5f);

    // Drawing coordinates have y down, and kUnit of them make a world unit.
    internal override SKRect Extent
    {
        get
        {
            var cells = Cells;
            return new(cells.X * kUnit, -(cells.Y + cells.Height) * kUnit, (cells.X + cells.Width) * kUnit, -cells.Y * kUnit);
        }
    }

    // Tall tiles extend beyond their cells.
    internal override float Overhang => kUnit * 2;

    internal override void Paint(Painter painter)
    {
        foreach (var ((row, x), tile) in mTiles)
        {
            var sprite = tile.Sprite;
            var (sin, cos) = MathF.SinCos(-tile.Angle * MathF.PI / 180);
            float scale = kUnit / kTileWidth;
            // With y down, `row` is the lower edge of the cell.
            var centre = new Vector2(x + .5f, row - .5f) * kUnit;
            var axes = new Matrix3x2(cos * scale, sin * scale, -sin * scale, cos * scale, centre.X, centre.Y);
            // Tiles are centred in their cell, whatever the origin of their sprite.
            axes = Matrix3x2.CreateTranslation(-sprite.Full.MidX, -sprite.Full.MidY) * axes;
            painter.Quad(sprite.Texture, sprite.Area, sprite.Box, axes, Color * tile.Color);
        }
    }

    Box Measure()
    {
        if (mTiles.Count == 0) return default;
        int left = mTiles.Keys.Min(k => k.X);
        int right = mTiles.Keys.Max(k => k.X);
        int bottom = mTiles.Keys.Min(k => -k.Row);
        int top = mTiles.Keys.Max(k => -k.Row);
        return new(left, bottom, right - left + 1, top - bottom + 1);
    }
}
