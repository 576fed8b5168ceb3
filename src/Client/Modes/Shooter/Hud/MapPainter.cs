using Maps;

namespace Client;

/// <summary>Draws a map as a small image: coloured grounds, with bushes and walls on top.</summary>
static class MapPainter
{
    const float kCell = MapGround.kCell, kMinWallArea = 2, kWallHeight = 0.3f;
    const uint kStone = 0xF8E2B6FF, kWall = 0x7F5FDBFF, kWallTop = 0xBBA2FFFF, kBush = 0x3FBF6EFF;

    static readonly (string Word, uint Color)[] sGrounds =
    [
        ("base_blue", 0x7CCBFFFF), ("base_red", 0xFF8FB0FF), ("lawn", 0xABDF68FF), ("grass", 0xABDF68FF), ("park", 0xABDF68FF),
        ("sea", 0x63DDE6FF), ("water", 0x63DDE6FF), ("river", 0x63DDE6FF), ("road", 0xC9BFE6FF), ("path", 0xF2B98AFF), ("gravel", 0xF2B98AFF),
    ];

    /// <param name="scale">Pixels per unit.</param>
    public static Texture Paint(MapLayout map, float scale)
    {
        float left = map.Bounds.X;
        float bottom = map.Bounds.Y;
        var texture = new Texture((int)(map.Bounds.Width * scale), (int)(map.Bounds.Height * scale));
        texture.Pixels.Fill(kStone);
        if (map.Ground is { } ground) PaintGround(ground);
        foreach (var bush in map.Bushes) Fill(bush.Area.X, bush.Area.Y, bush.Area.Width, bush.Area.Height, kBush);
        foreach (var wall in map.Solids.High)
        {
            var box = wall.Bounds;
            if (box.Width * box.Height < kMinWallArea) continue;
            // The top is drawn higher, so that the front of the wall remains visible below it.
            Fill(box.X, box.Y, box.Width, box.Height, kWall);
            Fill(box.X, box.Y + kWallHeight, box.Width, box.Height, kWallTop);
        }
        texture.Finish();
        return texture;

        void PaintGround(MapGround ground)
        {
            foreach (var layer in ground.Layers)
                for (int row = 0; row < layer.Length; row++)
                    for (int column = 0; column < layer[row].Length; column++)
                    {
                        if (!ground.Art.TryGetValue(layer[row][column], out var art)) continue;
                        float cellLeft = ground.At.X + kCell * column;
                        float cellBottom = ground.At.Y - kCell * (row + 1);
                        PaintCell(art, cellLeft, cellBottom);
                    }
        }

        void PaintCell(string art, float x, float y)
        {
            string name = art[(art.IndexOf('/', StringComparison.Ordinal) + 1)..];
            if (ColorOf(name) is not { } color) return;
            // A hexadecimal digit at the end of the name tells which corners of the cell belong to this ground.
            const int topLeft = 1, topRight = 2, bottomRight = 4, bottomLeft = 8, allCorners = 15;
            bool hasDigit = name.Length > 2 && name[^2] == '-';
            int corners = hasDigit ? Convert.ToInt32(name[^1..], 16) : allCorners;
            const float half = kCell / 2;
            if ((corners & topLeft) != 0) Fill(x, y + half, half, half, color);
            if ((corners & topRight) != 0) Fill(x + half, y + half, half, half, color);
            if ((corners & bottomRight) != 0) Fill(x + half, y, half, half, color);
            if ((corners & bottomLeft) != 0) Fill(x, y, half, half, color);
        }

        void Fill(float x, float y, float width, float height, uint color)
        {
            int firstColumn = Math.Max(0, (int)((x - left) * scale));
            int endColumn = Math.Min(texture.Width, (int)MathF.Ceiling((x + width - left) * scale));
            // The rows of a texture begin at the bottom, as on the map.
            int firstRow = Math.Max(0, (int)((y - bottom) * scale));
            int endRow = Math.Min(texture.Height, (int)MathF.Ceiling((y + height - bottom) * scale));
            if (firstColumn >= endColumn) return;
            for (int row = firstRow; row < endRow; row++)
                texture.Pixels.Slice(row * texture.Width + firstColumn, endColumn - firstColumn).Fill(color);
        }
    }

    /// <summary>The colour of a ground; null if the ground isn't painted.</summary>
    static uint? ColorOf(string ground)
    {
        foreach (var (word, color) in sGrounds)
            if (ground.StartsWith(word, StringComparison.Ordinal)) return color;
        return null;
    }
}
