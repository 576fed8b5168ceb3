using System.Numerics;
using Arena;
using Engine;
using SkiaSharp;

namespace Tests;

public class NightTests
{
    const float kDarkness = 0.8f, kReach = 3;
    const int kRays = 72;

    /// <summary>
    /// Checks single pixels of an image with ten pixels to a unit and the player in its middle. Above the player, a wall ends the view after one unit. It
    /// covers an eighth of all directions.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(2.5f, 0, 0)]
    [InlineData(3.2f, 0, 1)]
    [InlineData(3.6f, 0, 2)]
    [InlineData(4.5f, 0, 3)]
    [InlineData(9.5f, 9.5f, 3)]
    [InlineData(-9.5f, 9.5f, 3)]
    [InlineData(0.1f, 2.5f, 3)]
    public void The_map_darkens_in_three_steps_beyond_the_players_sight(float x, float y, int steps)
    {
        using var surface = SKSurface.Create(new SKImageInfo(200, 200, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(SKColors.Transparent);
        surface.Canvas.Translate(100, 100);
        surface.Canvas.Scale(.1f); // a unit of the world is drawn as 100 units of the canvas
        var place = new Vector2(7, -4);
        var sight = new Node("Eyes").Add<Sight>();
        sight.Eyes = place;
        sight.Points = [.. Enumerable.Range(0, kRays).Select(EndOf)];

        new BeyondSight().Draw(surface.Canvas, view: new(-1000, -1000, 1000, 1000), sight, place, tint: new(0, 0, 0), kDarkness);

        using var pixels = surface.PeekPixels();
        float alpha = pixels.GetPixelColor((int)(100 + x * 10), (int)(100 - y * 10)).Alpha / 255f;
        float light = MathF.Pow(1 - kDarkness, steps / 3f);
        Assert.Equal(1 - light, alpha, .02f);

        Vector2 EndOf(int ray)
        {
            // The first ray points to the right, and the others follow clockwise.
            const int rayUp = kRays * 3 / 4, wallRaysOnEachSide = 4;
            bool endsAtWall = Math.Abs(ray - rayUp) <= wallRaysOnEachSide;
            Vector2 direction = Vector2.Transform(Vector2.UnitX, Matrix3x2.CreateRotation(-ray * MathF.Tau / kRays));
            return place + direction * (endsAtWall ? 1 : kReach);
        }
    }
}
