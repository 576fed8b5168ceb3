namespace Protocol.Rooms;

/// <summary>The games of the Playground and the island. Neither mode plays the last two: only Pool Party has games of that kind.</summary>
public enum SquidGameType : byte
{
    NONE,
    RED_LIGHT_GREEN_LIGHT,
    HONEYCOMB,
    TUG_OF_WAR,
    MARBLES,
    GLASS_BRIDGE,
    FLOOR_IS_LAVA,
    COIN_FRENZY,
}
