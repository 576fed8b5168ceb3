using Protocol.Rooms;

namespace Client;

/// <summary>
/// Fixed traits of a mode, for code that serves all modes. The defaults suit most modes. What changes during a match comes from <see cref="MatchFamily"/>.
/// </summary>
public sealed record MatchTraits
{
    static readonly MatchTraits sDefault = new();

    /// <summary>The traits of the current room's mode.</summary>
    public static MatchTraits Current => Of(GameManager.GetInstance().Mode);

    public static MatchTraits Of(GameMode mode) => MatchFamilies.Of(mode)?.Modes[mode] ?? sDefault;

    public HunterKind Hunters { get; init; }

    /// <summary>True if all players see each other's roles.</summary>
    public bool AreRolesOpen { get; init; }

    /// <summary>True if the players belong to sides, each with a colour.</summary>
    public bool HasSides { get; init; } = true;

    /// <summary>True if the sounds of the map stop while a screen is open, and the joysticks are centred afterwards.</summary>
    public bool ScreensMuteMap { get; init; } = true;

    /// <summary>True if living players can write at any time, not only in meetings.</summary>
    public bool CanLivingWrite { get; init; } = true;

    /// <summary>True if living players see what ghosts write.</summary>
    public bool GhostsAreHeard { get; init; }

    /// <summary>True if a vote to kick somebody also appears during play, not only next to the chat.</summary>
    public bool VotesInPlay { get; init; } = true;

    /// <summary>Text term that stands beside the number of defeated players in the rewards: kills, catches or arrests.</summary>
    public string DefeatsTerm { get; init; } = "KILLS";

    /// <summary>True if players can use the map's bell to call a meeting.</summary>
    public bool HasBell { get; init; } = true;

    /// <summary>True if the table in the middle of the map stays there; false if players need the space.</summary>
    public bool HasTable { get; init; } = true;

    /// <summary>True if arrows lead to the player's tasks.</summary>
    public bool PointsToTasks { get; init; } = true;

    /// <summary>The map of a hidden-role mode that has only one; else null.</summary>
    public GameMap? OnlyMap { get; init; }

    /// <summary>True if the mode is played alone, without a room.</summary>
    public bool IsSinglePlayer { get; init; }

    /// <summary>Names of the teams, each of which waits on its own side of the lobby; empty if the lobby has no teams.</summary>
    public Func<string[]> LobbySides { get; init; } = () => [];

    /// <summary>True if the lobby says that it waits for squads, instead of how many players are needed.</summary>
    public bool WaitsForSquads { get; init; }

    /// <summary>True if an event can decorate the lobby.</summary>
    public bool HasEventLobby { get; init; }

    /// <summary>True if players see the name of the event that belongs to the room's map, instead of the mode's name.</summary>
    public bool IsNamedByPlace { get; init; }

    /// <summary>The event whose rules the loading screen shows in a player's first matches.</summary>
    public string? RulesEvent { get; init; }

    /// <summary>True if a new player reads the rules before a room is requested.</summary>
    public bool IsTaughtBefore { get; init; }

    /// <summary>True if the results also show the progress of the player's missions.</summary>
    public bool ShowsMissions { get; init; }

    /// <summary>True if the rewards show gold and experience together instead of one after the other.</summary>
    public bool CombinesGoldAndExperience { get; init; }

    /// <summary>True if the winners of an event match in this mode can share an invitation to the event.</summary>
    public bool SharesWins { get; init; }

    /// <summary>True if spectators in public rooms can come along to the next match even without friends, except in events.</summary>
    public bool TakesSpectatorsAlong { get; init; } = true;
}
