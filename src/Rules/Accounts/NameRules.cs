using System.Text.RegularExpressions;

namespace Rules;

/// <summary>Which names are allowed, for players and pets.</summary>
/// <param name="Max">Greatest length of a pet's name. That of players' names is in the game settings.</param>
public sealed record NameRules(int Min, int Max, string Pattern)
{
    /// <summary>Whether the name is long enough and has only allowed characters. Callers check the greatest length.</summary>
    public bool Allows(string name) => name.Length >= Min && Regex.IsMatch(name, Pattern, RegexOptions.NonBacktracking);
}
