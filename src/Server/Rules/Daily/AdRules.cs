namespace Server;

/// <summary>What clips pay, where, and how often a day.</summary>
/// <param name="ExpireAfter">Seconds in which a watched clip must be cashed in.</param>
/// <param name="Pays">The reward of a place: item and number.</param>
[Table("ads")]
public sealed record AdRules(int ExpireAfter, IReadOnlyDictionary<string, int> PerDay, IReadOnlyDictionary<string, IReadOnlyDictionary<string, int>> Pays);
