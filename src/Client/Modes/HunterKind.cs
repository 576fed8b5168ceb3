namespace Client;

/// <summary>What they are who hunt the others of their match.</summary>
public enum HunterKind
{
    Devils,

    /// <summary>They look for people who hide.</summary>
    Seekers,
    Cops,
}
