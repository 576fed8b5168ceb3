namespace Server.Rooms;

/// <summary>What happens to a player, spectator or bot after the match.</summary>
public enum AfterMatch
{
    Plays,

    /// <summary>Wanted to play but had to watch. Now becomes a player, if possible.</summary>
    BecomesPlayer,
    Watches,

    /// <summary>Stays at the results, and may return to the private lobby later.</summary>
    StaysAtResults,
    Leaves,
}
