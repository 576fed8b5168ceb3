namespace Server;

/// <summary>What a new start of the server must know of friends who play together: ids of accounts.</summary>
/// <param name="AlsoAt">The codes of rooms that they have opened since the first.</param>
public sealed record KeptParty(string? Leader, IReadOnlyList<string> Members, IReadOnlyList<string> PutOut, IReadOnlyList<string>? AlsoAt = null);
