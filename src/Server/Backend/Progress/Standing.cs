namespace Server;

/// <summary>A player's score on a board.</summary>
public readonly record struct Standing(string Player, int Score)
{
    /// <summary>The best comes first; among equals the id decides.</summary>
    public bool IsBefore(Standing other) => Score > other.Score || (Score == other.Score && string.CompareOrdinal(Player, other.Player) < 0);
}
