namespace Server.Rooms;

/// <summary>What becomes of somebody when the match is over.</summary>
public enum AfterMatch
{
    Plays,

    /// <summary>He came when the match had begun, and had to watch.</summary>
    TakesPlace,
    Watches,

    /// <summary>Among friends he may look at his results for as long as he likes.</summary>
    ReadsOn,
    Leaves,
}
