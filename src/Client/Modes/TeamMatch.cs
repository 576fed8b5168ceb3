using Protocol.Rooms;

namespace Client;

/// <summary>The team match, which is played unless the player has chosen something else.</summary>
public static class TeamMatch
{
    public const string EventId = GeneralSettings.QVTDMId;
    public const GameMode Mode = GameMode.QUORREL;
    public const GameMap Map = GameMap.PUMBLE_WAR;

    /// <summary>The mode of the chosen event, or that of the team match if none is chosen.</summary>
    public static GameMode ModeOr(GameEventEntryDetail? chosen) => (GameMode?)chosen?.eventCustomData?.Mode ?? Mode;
}
