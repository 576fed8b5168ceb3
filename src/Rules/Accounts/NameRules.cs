namespace Rules;

/// <summary>Which names are allowed; `Max` holds for those that players type for their pets, `Longest` for their own.</summary>
public sealed record NameRules(int Min, int Max, string Pattern, int Longest);
