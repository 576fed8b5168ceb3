using System.Numerics;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>What a round asks of the match that plays it. What failing costs is the match's own affair.</summary>
public interface IRoundHost
{
    ClassicRoom Room { get; }
    RoundRules Rounds { get; }
    ContestantRules.BotRules Bots { get; }

    /// <summary>Units a second, where somebody may walk about.</summary>
    float WalkSpeed { get; }

    /// <summary>How many may pass; then the round is over.</summary>
    int Places { get; }

    /// <summary>Nobody but bots has still something to do: they make haste.</summary>
    bool IsHurried { get; }

    /// <summary>Where the middle of the round's stage lies.</summary>
    Vector2 StageOf(SquidGameType round);

    /// <summary>Red or green where two sides play against each other all match long; null: the round makes its own teams.</summary>
    string? SideOf(Contestant who);

    void Fail(Contestant who, KillReason reason, Contestant? by = null);

    /// <summary>He has done it; the round counts him already.</summary>
    void Pass(Contestant who);
}
