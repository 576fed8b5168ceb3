namespace Rules;

/// <summary>The row of crates that matches fill.</summary>
/// <param name="ExtraItems">What may lie in them beside gold and cards.</param>
/// <param name="HeroesByShare">Whose cards count as common, as rare and so on.</param>
[Table("crates")]
public sealed record CrateRow(int Slots, IReadOnlyList<string> ExtraItems, IReadOnlyDictionary<string, IReadOnlyList<string>> HeroesByShare);
