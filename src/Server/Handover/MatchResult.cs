namespace Server;

/// <summary>Won, lost or neither.</summary>
public enum MatchResult
{
    Loss,
    Draw,
    Win,
}
