namespace Server;

/// <summary>What video ads pay at each place, and how often per day.</summary>
/// <param name="ExpireAfter">Seconds within which the reward of an ad must be claimed.</param>
/// <param name="Pays">The reward at each place, as quantities by item.</param>
[Table("ads")]
public sealed record AdRules(int ExpireAfter, IReadOnlyDictionary<string, int> PerDay, IReadOnlyDictionary<string, IReadOnlyDictionary<string, int>> Pays);
