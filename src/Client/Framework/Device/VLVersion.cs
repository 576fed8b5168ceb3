using System.Globalization;

namespace Client;

/// <summary>A version of the game, with up to three numbers.</summary>
public sealed class VLVersion
{
    readonly string _version;

    public VLVersion(string version)
    {
        _version = version;
        var parts = version.Split('.');
        majorVersion = Number(parts, 0);
        minorVersion = Number(parts, 1);
        patch = Number(parts, 2);
        MinVersion = parts.Length > 2 ? $"{parts[0]}.{parts[1]}{parts[2]}" : version;
    }

    public int majorVersion { get; }
    public int minorVersion { get; }
    public int patch { get; }

    /// <summary>The version without the dot before the patch number, as the item catalogue compares it: 1.0.62 becomes 1.062.</summary>
    public string MinVersion { get; }

    public int CompareTo(VLVersion other) =>
        (majorVersion, minorVersion, patch).CompareTo((other.majorVersion, other.minorVersion, other.patch));

    public int CompareTo(string newVer) => CompareTo(new VLVersion(newVer));

    public override string ToString() => _version;

    static int Number(string[] parts, int index) =>
        index < parts.Length && int.TryParse(parts[index], NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
