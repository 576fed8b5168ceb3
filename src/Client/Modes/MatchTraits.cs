using Protocol.Rooms;

namespace Client;

/// <summary>
/// How the matches of one mode differ where the rest of the game shows all alike. What is left out is as in most of them.
/// Whatever changes while a match goes on <see cref="MatchFamily"/> answers.
/// </summary>
public sealed record MatchTraits
{
    static readonly MatchTraits sUsual = new();

    /// <summary>Those of the current room.</summary>
    public static MatchTraits Current => Of(GameManager.GetInstance().Mode);

    public static MatchTraits Of(GameMode mode) => MatchFamilies.Of(mode)?.Modes[mode] ?? sUsual;

    public HunterKind Hunters { get; init; }

    /// <summary>Everybody sees who plays which role.</summary>
    public bool AreRolesOpen { get; init; }

    /// <summary>They play on two sides; else each is for himself, and none has a colour.</summary>
    public bool HasSides { get; init; } = true;

    /// <summary>Who opens a screen stands still meanwhile. Rounds with rules of their own hold their people themselves.</summary>
    public bool ScreensHoldPeople { get; init; } = true;

    /// <summary>The living may write at any time, and not only at the table.</summary>
    public bool LivingWrite { get; init; } = true;

    /// <summary>The living read what ghosts write.</summary>
    public bool GhostsAreHeard { get; init; }

    /// <summary>A vote to send somebody away comes up in the midst of the game, and not only beside the chat.</summary>
    public bool VotesInPlay { get; init; } = true;

    /// <summary>What the pay-out calls those whom somebody has caught or beaten.</summary>
    public string Prey { get; init; } = "KILLS";

    public bool HasBell { get; init; } = true;
    public bool HasTable { get; init; } = true;

    /// <summary>Arrows lead to what is to be done.</summary>
    public bool PointsToTasks { get; init; } = true;

    /// <summary>Where it is always played; none: on the map that the player chooses.</summary>
    public GameMap? OnlyMap { get; init; }

    /// <summary>It takes no room, and so no company.</summary>
    public bool IsForOne { get; init; }

    /// <summary>The teams that wait on the sides of the lobby, by the name of their colour.</summary>
    public Func<string[]> LobbySides { get; init; } = () => [];

    /// <summary>The lobby waits for whole squads, and not for a number of players.</summary>
    public bool WaitsForSquads { get; init; }

    /// <summary>An event decorates its lobby.</summary>
    public bool HasRoomOfEvent { get; init; }

    /// <summary>Players know it by the event of its place, and not by the mode.</summary>
    public bool IsNamedByPlace { get; init; }

    /// <summary>The event whose rules its first players read while it loads.</summary>
    public string? RulesEvent { get; init; }

    /// <summary>Who plays it for the first time reads its rules before he asks for a room.</summary>
    public bool IsTaughtBefore { get; init; }

    /// <summary>The pay-out ends with how far the player's missions have come.</summary>
    public bool ShowsMissions { get; init; }

    /// <summary>The pay-out tells gold and experience together.</summary>
    public bool PaysAtOnce { get; init; }

    /// <summary>Who has won it in an event can show that to others.</summary>
    public bool SharesWins { get; init; }

    /// <summary>Who has watched may come along to the next match.</summary>
    public bool TakesWatchersAlong { get; init; } = true;
}
