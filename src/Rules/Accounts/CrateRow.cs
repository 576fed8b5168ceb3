namespace Rules;

/// <summary>The crate slots of a player, and what crates may contain.</summary>
/// <param name="ExtraItems">Ids of the items that a crate may contain besides gold, gems and hero cards.</param>
/// <param name="HeroesByShare">Ids of the heroes by the rarity of their cards.</param>
[Table("crates")]
public sealed record CrateRow(int Slots, IReadOnlyList<string> ExtraItems, IReadOnlyDictionary<string, IReadOnlyList<string>> HeroesByShare);
