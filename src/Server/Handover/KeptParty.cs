namespace Server;

/// <summary>What a new start of the server must know of friends who play together: ids of accounts.</summary>
/// <param name="PutOut">By their leader. Since everybody decides for himself it stands in <see cref="PutOutBy"/>.</param>
/// <param name="AlsoAt">The codes of rooms that they have opened since the first.</param>
public sealed record KeptParty(string? Leader, IReadOnlyList<string> Members, IReadOnlyList<string> PutOut, IReadOnlyList<string>? AlsoAt = null)
{
    /// <summary>Whom each of them has put out.</summary>
    public Dictionary<string, string[]> PutOutBy { get; init; } = [];

    /// <summary>Who has opened the room with that code.</summary>
    public Dictionary<string, string> Openers { get; init; } = [];

    /// <summary>Who led them into their last match.</summary>
    public string? LedLast { get; init; }

    /// <summary>When each of the members was with the others last.</summary>
    public Dictionary<string, DateTimeOffset> LastThere { get; init; } = [];
}
