using System.Globalization;

namespace QZ.Core.Maps;

/// <summary>Three integers: the position of a cell in a layer, or the rotation of its tile.</summary>
public readonly record struct CellVector(int x, int y, int z = 0)
{
    /// <summary>Reads "x,y,z"; parts that are left out are 0.</summary>
    public static CellVector Parse(string text)
    {
        string[] parts = text.Split(',');
        return new(Part(0), Part(1), Part(2));

        int Part(int index) => index < parts.Length ? int.Parse(parts[index], CultureInfo.InvariantCulture) : 0;
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{x},{y},{z}");
}
