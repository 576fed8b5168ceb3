namespace Server;

/// <summary>The result of a match for one player, as the room saw it.</summary>
public sealed record MatchOutcome
{
    public required string RoomMatchId { get; init; }
    public required string PlayerId { get; init; }
    public required int Mode { get; init; }
    public required int Map { get; init; }
    public string EventId { get; init; } = "";

    /// <summary>Name of the table in `rules` with the rules of the match, such as "rumble", or of a variant in such a table, such as "rush".</summary>
    public required string Rules { get; init; }
    public MatchResult Result { get; init; }

    /// <summary>True if the player left before the match was over for them.</summary>
    public bool Quit { get; init; }

    /// <summary>Place of the player or their squad, from 1; 0 if there is none.</summary>
    public int Place { get; init; }

    /// <summary>Number of squads in a battle royale, and so the last possible place; 0 in other modes.</summary>
    public int Places { get; init; }

    /// <summary>Seconds from the beginning of the match to this report.</summary>
    public double Seconds { get; init; }

    /// <summary>Seconds until the player was eliminated or, if they weren't, until the end.</summary>
    public double SecondsAlive { get; init; }
    public bool IsMvp { get; init; }

    /// <summary>What the player did, by the names in <see cref="Protocol.Rooms.MatchStats"/>.</summary>
    public IReadOnlyDictionary<string, int> Statistics { get; init; } = new Dictionary<string, int>();

    /// <summary>Ids of the games of a party match that the player has played to their end.</summary>
    public IReadOnlyList<string> Games { get; init; } = [];
}
