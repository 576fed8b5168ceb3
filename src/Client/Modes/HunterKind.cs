namespace Client;

/// <summary>The players who hunt the others in a mode.</summary>
public enum HunterKind
{
    Devils,
    Seekers,
    Cops,
}
