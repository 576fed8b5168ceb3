namespace Server;

/// <summary>What the server saves of a party of friends who play together. Players are given by their ids.</summary>
/// <param name="Leader">The leader of the party's first room; null if there is none.</param>
/// <param name="PutOut">
/// Players whom the leader has kicked, as older versions saved them. Newer ones save them in <see cref="PutOutBy"/>.
/// </param>
/// <param name="AlsoAt">Codes of the rooms that the party has opened since the first.</param>
public sealed record KeptParty(string? Leader, IReadOnlyList<string> Members, IReadOnlyList<string> PutOut, IReadOnlyList<string>? AlsoAt = null)
{
    /// <summary>Kicked players, by the leader who has kicked them.</summary>
    public Dictionary<string, string[]> PutOutBy { get; init; } = [];

    /// <summary>The leader of each room, by its code: the player who has opened it, or a stand-in who has taken it over.</summary>
    public Dictionary<string, string> Openers { get; init; } = [];

    /// <summary>The host of the party's last match; null if there was none, or if that player has lost the lead of a room since.</summary>
    public string? LedLast { get; init; }

    /// <summary>When each member was last with the party as a player; the default value if that isn't known.</summary>
    public Dictionary<string, DateTimeOffset> LastThere { get; init; } = [];

    /// <summary>Members who have only watched.</summary>
    public string[] Spectators { get; init; } = [];
}
