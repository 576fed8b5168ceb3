using System.Numerics;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>What a round needs from the match that plays it. The match decides what a player loses by failing.</summary>
public interface IRoundHost
{
    ClassicRoom Room { get; }
    RoundRules Rounds { get; }
    ContestantRules.BotRules Bots { get; }

    /// <summary>Walking speed where players may walk about, in world units per second.</summary>
    float WalkSpeed { get; }

    /// <summary>Number of players who may pass the round; <see cref="int.MaxValue"/> if there is no limit.</summary>
    int Places { get; }

    /// <summary>True if the bots play faster, because no player is playing any more.</summary>
    bool IsHurried { get; }

    /// <summary>World position of the origin of the round's stage.</summary>
    Vector2 StageOf(SquidGameType round);

    /// <summary>
    /// The player's side, red or green, if two sides play against each other for the whole match; null if the round forms its own teams.
    /// </summary>
    string? SideOf(Contestant who);

    /// <summary>
    /// Called when a player has failed. The playground eliminates them. The island eliminates nobody: it shows that the player is out of the round if
    /// <see cref="Contestant.HasFailed"/> is set, and otherwise does nothing.
    /// </summary>
    void Fail(Contestant who, KillReason reason, Contestant? by = null);

    /// <summary>Called when a player has passed the round. The round has already counted them.</summary>
    void Pass(Contestant who);
}
