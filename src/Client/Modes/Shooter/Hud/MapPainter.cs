using Maps;

namespace Client;

/// <summary>Draws a map as a small image: coloured grounds, with bushes and walls on top.</summary>
static class MapPainter
{
    const float kCell = MapGround.kCell, kMinWallArea = 2;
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
        foreach (var layer in map.Ground?.Layers ?? [])
            for (int j = 0; j < layer.Length; j++)
                for (int i = 0; i < layer[j].Length; i++)
                    if (map.Ground!.Art.TryGetValue(layer[j][i], out var art)) Tile(art, map.Ground.At.X + kCell * i, map.Ground.At.Y - kCell * (j + 1));
        foreach (var bush in map.Bushes) Fill(bush.Area.X, bush.Area.Y, bush.Area.Width, bush.Area.Height, kBush);
        foreach (var wall in map.Solids.High)
        {
            var box = wall.Bounds;
            if (box.Width * box.Height < kMinWallArea) continue;
            Fill(box.X, box.Y, box.Width, box.Height, kWall);
            Fill(box.X, box.Y + 0.3f, box.Width, box.Height, kWallTop);
        }
        texture.Finish();
        return texture;

        // A hexadecimal digit at the end of the name tells which corners of the cell belong to this ground.
        void Tile(string art, float x, float y)
        {
            string name = art[(art.IndexOf('/', StringComparison.Ordinal) + 1)..];
            uint color = 0;
            foreach (var (word, shade) in sGrounds)
                if (name.StartsWith(word, StringComparison.Ordinal)) color = shade;
            if (color == 0) return;
            int corners = name.Length > 2 && name[^2] == '-' ? Convert.ToInt32(name[^1..], 16) : 15;
            const float half = kCell / 2;
            if ((corners & 1) != 0) Fill(x, y + half, half, half, color);
            if ((corners & 2) != 0) Fill(x + half, y + half, half, half, color);
            if ((corners & 4) != 0) Fill(x + half, y, half, half, color);
            if ((corners & 8) != 0) Fill(x, y, half, half, color);
        }

        void Fill(float x, float y, float width, float height, uint color)
        {
            int from = Math.Max(0, (int)((x - left) * scale)), to = Math.Min(texture.Width, (int)MathF.Ceiling((x + width - left) * scale));
            int top = Math.Min(texture.Height, (int)MathF.Ceiling((y + height - bottom) * scale));
            for (int row = Math.Max(0, (int)((y - bottom) * scale)); row < top && from < to; row++)
                texture.Pixels.Slice(row * texture.Width + from, to - from).Fill(color);
        }
    }
}
