namespace Server;

/// <summary>How a match ended for one player, as the room saw it.</summary>
public sealed record MatchOutcome
{
    public required string RoomMatchId { get; init; }
    public required string PlayerId { get; init; }
    public required int Mode { get; init; }
    public required int Map { get; init; }
    public string EventId { get; init; } = "";

    /// <summary>Name of the table in `rules` that the match was played by, such as "rumble".</summary>
    public required string Rules { get; init; }
    public MatchResult Result { get; init; }

    /// <summary>Left before the end.</summary>
    public bool Quit { get; init; }

    /// <summary>1 = first; 0 where places are not counted.</summary>
    public int Place { get; init; }

    /// <summary>How many places there were; 0 where that does not matter.</summary>
    public int Places { get; init; }
    public double Seconds { get; init; }
    public double SecondsAlive { get; init; }
    public bool IsMvp { get; init; }

    /// <summary>By the names of <see cref="Protocol.Rooms.MatchStats"/>.</summary>
    public IReadOnlyDictionary<string, int> Statistics { get; init; } = new Dictionary<string, int>();

    /// <summary>Those of a party that he played to their end.</summary>
    public IReadOnlyList<string> Games { get; init; } = [];
}
