using Protocol;
using Protocol.Rooms;

namespace Server;

/// <summary>A player's account as the rooms see it.</summary>
public sealed record RoomPlayer
{
    public required string Id { get; init; }
    public required string ShortId { get; init; }
    public required string Name { get; init; }
    public string Country { get; init; } = "";

    /// <summary>The device on which the player has signed in.</summary>
    public string Device { get; init; } = "";

    /// <summary>Ids of the equipped items by slot: "hero", "skin", "hat", "pet", "color" and the others of the game record.</summary>
    public IReadOnlyDictionary<string, string> Equipped { get; init; } = new Dictionary<string, string>();

    /// <summary>All items that the player owns, including hero levels ("IGS-1-3") and upgrades.</summary>
    public IReadOnlySet<string> Owned { get; init; } = new HashSet<string>();
    public IReadOnlyDictionary<string, int> Statistics { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, int> Wallet { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, string> CustomInfo { get; init; } = new Dictionary<string, string>();
    public IReadOnlyList<RoomPlayerMod> Mods { get; init; } = [];

    public int Trophies => Statistics.GetValueOrDefault(PlayerStatistics.TROPHIES);

    /// <summary>Number of matches that the player has played in a mode.</summary>
    public int Played(GameMode mode) => Statistics.GetValueOrDefault(Matches.PlayedOf(mode));

    /// <summary>How often the player has played one of the games of party matches.</summary>
    public int Played(string game) => Statistics.GetValueOrDefault(Matches.PlayedOf(game));
}
