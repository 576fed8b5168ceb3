using System.Globalization;

namespace Engine;

/// <summary>Distances from the four sides of a rectangle.</summary>
public record struct Edges(float Left, float Right, float Top, float Bottom)
{
    /// <summary>Reads "left right top bottom"; null if it is anything else.</summary>
    public static Edges? Parse(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[4];
        if (parts.Length != 4) return null;
        for (var i = 0; i < 4; i++)
        {
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i])) return null;
        }
        return new Edges(numbers[0], numbers[1], numbers[2], numbers[3]);
    }
}
