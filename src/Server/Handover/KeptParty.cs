namespace Server;

/// <summary>What a new start of the server must know of friends who play together: ids of accounts.</summary>
public sealed record KeptParty(string? Leader, IReadOnlyList<string> Members, IReadOnlyList<string> PutOut);
