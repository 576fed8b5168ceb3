namespace Server;

/// <summary>Trophies won on a board in this round and in the one before.</summary>
public sealed class TrophiesWon
{
    public int Season { get; init; }
    public int Now { get; set; }
    public int Before { get; set; }

    /// <summary>The round in which he won something before this one: it goes on when this one's date was wrong.</summary>
    public TrophiesWon? Earlier { get; set; }
}
