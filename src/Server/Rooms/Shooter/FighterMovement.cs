using System.Numerics;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Shooter;

/// <summary>Limits how far the fighters of a match can run, and when they may jump to their spawn point.</summary>
sealed class FighterMovement(ShooterMatch match)
{
    /// <summary>Seconds after a respawn in which the client may move the figure to its spawn point.</summary>
    const double kMaxJumpDelay = 5;

    readonly WalkCheck mFooting = new(match.Map);

    /// <summary>For each fighter who has jumped to their spawn point, the time of the respawn that allowed the last jump.</summary>
    readonly Dictionary<Fighter, DateTimeOffset> mJumpedAfter = [];

    /// <summary>Fighters who are still behind the position that their client reports, after a gap in the connection.</summary>
    readonly HashSet<Fighter> mCatchingUp = [];

    public Vector2 Follow(Fighter fighter, Vector2 from, Vector2 to)
    {
        // A fighter who is out can't do anything any more, so it doesn't matter where they go.
        if (fighter.IsOut) return to;
        // Nobody runs so far between two reports: the hero's speed is the distance of a whole second.
        bool seemsToJump = Vector2.Distance(from, to) > fighter.Hero.Speed && match.IsStart(fighter, to);
        bool jumps = seemsToJump && TakeJump(fighter);
        if (jumps)
        {
            fighter.Walker.Restart();
            return to;
        }
        // Whether fighters run through walls isn't checked.
        Vector2 reached = mFooting.Follow(fighter.Walker, from, to, SpeedOf(fighter), passesWalls: true);
        bool isTooFast = reached != to;
        if (isTooFast) OnTooFast(fighter);
        else mCatchingUp.Remove(fighter);
        return reached;
    }

    /// <summary>Called when a fighter seems to run too fast. The reason is either a gap in the connection or a speed power-up.</summary>
    void OnTooFast(Fighter fighter)
    {
        if (HasPaused(fighter)) mCatchingUp.Add(fighter);
        if (mCatchingUp.Contains(fighter)) return;
        // Clients don't report when a speed power-up from a slot is used, so it counts as used now.
        match.PowerUps.UseSpeedPowerUp(fighter);
    }

    /// <summary>True if the connection has just delivered delayed messages. The fighter then only seems to run too fast.</summary>
    bool HasPaused(Fighter fighter) => fighter.Occupant.Visitor?.Gaps.DelayAt(match.Now).TotalSeconds > match.Room.World.Line.Jitter;

    /// <summary>Speed of a fighter, including a speed power-up, in units per second.</summary>
    float SpeedOf(Fighter fighter)
    {
        if (!match.PowerUps.HasSpeedPowerUp(fighter)) return fighter.Hero.Speed;
        return fighter.Hero.Speed * (1 + (float)match.Rules.PowerUps[Powerup.SPEED].Faster);
    }

    /// <summary>
    /// Whether the fighter may jump to the spawn point now. Within the fight, each respawn allows one jump, which this call uses up. More jumps would help to
    /// collect everything that lies around.
    /// </summary>
    bool TakeJump(Fighter fighter)
    {
        bool isInFight = match.IsFighting && !fighter.IsDead;
        if (!isInFight) return true;
        bool isLate = (match.Now - fighter.ReturnedAt).TotalSeconds >= kMaxJumpDelay;
        bool hasJumped = mJumpedAfter.GetValueOrDefault(fighter) == fighter.ReturnedAt;
        if (isLate || hasJumped) return false;
        mJumpedAfter[fighter] = fighter.ReturnedAt;
        return true;
    }
}
