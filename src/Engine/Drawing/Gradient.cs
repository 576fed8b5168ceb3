using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A colour gradient from 0 to 1, which may have separate opacities.</summary>
public class Gradient
{
    public (float At, Color Color)[] Colors { get; set; } = [];

    /// <summary>Positions (X) and their opacities (Y). If there are none, the opacities of <see cref="Colors"/> count.</summary>
    public Vector2[] Alphas { get; set; } = [];

    /// <summary>True if each colour holds until the next one instead of blending into it.</summary>
    public bool Steps { get; set; }

    /// <summary>Reads <c>0 #FF4FA3; 1 #3FB4FF</c>, optionally with <c>steps</c> in front and opacities behind (<c>/ 0 1; 1 0</c>). Null if invalid.</summary>
    public static Gradient? Parse(string text)
    {
        const string kSteps = "steps";
        var trimmed = text.Trim();
        bool hasSteps = trimmed.StartsWith(kSteps, StringComparison.OrdinalIgnoreCase);
        var stops = hasSteps ? trimmed[kSteps.Length..] : trimmed;
        var halves = stops.Split('/');
        if (halves.Length > 2) return null;

        var colors = new List<(float, Color)>();
        foreach (var part in Parts(halves[0]))
        {
            if (part.Length != 2 || !Number(part[0], out float at) || Color.Parse(part[1]) is not { } color) return null;
            colors.Add((at, color));
        }
        var alphas = new List<Vector2>();
        foreach (var part in Parts(halves.Length > 1 ? halves[1] : ""))
        {
            if (part.Length != 2 || !Number(part[0], out float at) || !Number(part[1], out float alpha)) return null;
            alphas.Add(new(at, alpha));
        }
        if (colors.Count + alphas.Count == 0) return null;
        return new Gradient { Steps = hasSteps, Colors = [.. colors], Alphas = [.. alphas] };
    }

    public Color At(float x)
    {
        var color = ColorAt(x);
        return Alphas.Length == 0 ? color : color with { A = AlphaAt(x) };
    }

    Color ColorAt(float x)
    {
        if (Colors.Length == 0) return Color.White;
        int next = 0;
        while (next < Colors.Length && Colors[next].At <= x) next++;
        if (next == 0) return Colors[0].Color;
        if (next == Colors.Length || Steps) return Colors[next - 1].Color;
        var a = Colors[next - 1];
        var b = Colors[next];
        return Color.Mix(a.Color, b.Color, (x - a.At) / (b.At - a.At));
    }

    float AlphaAt(float x)
    {
        int next = 0;
        while (next < Alphas.Length && Alphas[next].X <= x) next++;
        if (next == 0) return Alphas[0].Y;
        if (next == Alphas.Length || Steps) return Alphas[next - 1].Y;
        var a = Alphas[next - 1];
        var b = Alphas[next];
        return a.Y + (b.Y - a.Y) * (x - a.X) / (b.X - a.X);
    }

    static IEnumerable<string[]> Parts(string text) =>
        text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .Select(p => p.Split(' ', StringSplitOptions.RemoveEmptyEntries));

    static bool Number(string text, out float value) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);
}
