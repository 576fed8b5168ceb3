/*
 * Tells how a match ended for one player.
 */
namespace Server;

public enum MatchResult
{
    /// <summary>
    /// Zero, so an outcome with no Result set counts as this.
    /// </summary>
    Loss,
    Draw,
    Win,
}
