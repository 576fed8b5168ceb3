namespace Rules;

/// <summary>The row of crates that matches fill.</summary>
/// <param name="ExtraItems">What may lie in them beside gold and cards.</param>
[Table("crates")]
public sealed record CrateRow(int Slots, IReadOnlyList<string> ExtraItems);
