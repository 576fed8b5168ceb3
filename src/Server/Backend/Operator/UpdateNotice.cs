using System.Globalization;
using System.Text.RegularExpressions;

namespace Server;

/// <summary>Asks players whose version is older than `MinVersion` to update, or forces them to.</summary>
public sealed partial record UpdateNotice(string MinVersion)
{
    public bool Forced { get; init; } = true;
    public string? Message { get; init; }
    public string? Url { get; init; }

    /// <summary>Whether a client must be updated before it may play. A client that doesn't send its version is let in.</summary>
    /// <param name="version">The version as clients show it: v1.2.3(45)p.</param>
    public bool ShutsOut(string version)
    {
        if (!Forced || ParseVersion(version) is not { } game || ParseVersion(MinVersion) is not { } least)
            return false;
        return game.CompareTo(least) < 0;
    }

    /// <summary>Whether the notice contains a version number. Without one, it would affect nobody.</summary>
    public bool NamesVersion() => ParseVersion(MinVersion) is not null;

    static (int Major, int Minor, int Patch)? ParseVersion(string version)
    {
        var found = Dotted().Match(version);
        return found.Success ? (Number(found.Groups[1]), Number(found.Groups[2]), Number(found.Groups[3])) : null;
    }

    static int Number(Group digits) => int.TryParse(digits.Value, NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;

    [GeneratedRegex(@"(\d+)(?:\.(\d+))?(?:\.(\d+))?")]
    private static partial Regex Dotted();
}
