namespace Server;

/// <summary>Trophies won on a board in this round and in the one before.</summary>
public sealed class TrophiesWon
{
    public int Season { get; init; }
    public int Now { get; set; }
    public int Before { get; set; }
}
