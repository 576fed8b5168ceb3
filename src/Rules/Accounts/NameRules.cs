using System.Text.RegularExpressions;

namespace Rules;

/// <summary>Which names are allowed, for players and pets.</summary>
/// <param name="Max">How long a pet's name may be.</param>
public sealed record NameRules(int Min, int Max, string Pattern)
{
    /// <summary>But for its length, which depends on whose name it is.</summary>
    public bool Allows(string name) => name.Length >= Min && Regex.IsMatch(name, Pattern, RegexOptions.NonBacktracking);
}
