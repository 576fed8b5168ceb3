using System.Globalization;
using System.Text.RegularExpressions;

namespace Server;

/// <summary>Games older than this version must or may be updated.</summary>
public sealed partial record UpdateNotice(string MinVersion)
{
    public bool Forced { get; init; } = true;
    public string? Message { get; init; }
    public string? Url { get; init; }

    /// <summary>Whether a game must be updated before it may play; one that doesn't name its version is let in.</summary>
    /// <param name="version">As games show it: v1.2.3(45)p.</param>
    public bool ShutsOut(string version) => Forced && Numbers(version) is { } game && Numbers(MinVersion) is { } least && game.CompareTo(least) < 0;

    /// <summary>Without a number it would shut out nobody.</summary>
    public bool NamesVersion() => Numbers(MinVersion) is not null;

    static (int Major, int Minor, int Patch)? Numbers(string version)
    {
        var found = Dotted().Match(version);
        return found.Success ? (Number(found.Groups[1]), Number(found.Groups[2]), Number(found.Groups[3])) : null;
    }

    static int Number(Group digits) => int.TryParse(digits.Value, NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;

    [GeneratedRegex(@"(\d+)(?:\.(\d+))?(?:\.(\d+))?")]
    private static partial Regex Dotted();
}
