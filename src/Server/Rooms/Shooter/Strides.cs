using System.Numerics;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Shooter;

/// <summary>How far the fighters of a match can run, and when they may leap.</summary>
sealed class Strides(ShooterMatch match)
{
    /// <summary>Seconds in which a program hears that its figure is back and puts it home.</summary>
    const double kComesHome = 5;

    readonly Footing mFooting = new(match.Map);

    /// <summary>Since which return somebody has been put home.</summary>
    readonly Dictionary<Fighter, DateTimeOffset> mHome = [];

    /// <summary>Whose line was silent for so long that he is still on his way to where he stands.</summary>
    readonly HashSet<Fighter> mCatchesUp = [];

    public Vector2 Follow(Fighter fighter, Vector2 from, Vector2 to)
    {
        if (fighter.IsOut) return to;
        if (Vector2.Distance(from, to) > fighter.Hero.Speed && match.IsStart(fighter, to) && MayLeap(fighter))
        {
            fighter.Walker.WasPut();
            return to;
        }
        Vector2 reached = mFooting.Follow(fighter.Walker, from, to, SpeedOf(fighter), passesWalls: true);
        if (reached == to) mCatchesUp.Remove(fighter);
        else if (HasPaused(fighter)) mCatchesUp.Add(fighter);
        else if (!mCatchesUp.Contains(fighter)) match.PowerUps.PutOnShoes(fighter);
        return reached;
    }

    /// <summary>What his line brings now was done one after the other: it looks as if he had run, with bare feet, too.</summary>
    bool HasPaused(Fighter fighter) => fighter.Occupant.Visitor?.Hearing.HeldBack(match.Now).TotalSeconds > match.Room.World.Line.Jitter;

    /// <summary>His gun only rocks him: it takes him nowhere.</summary>
    float SpeedOf(Fighter fighter) =>
        fighter.Hero.Speed * (match.PowerUps.HasShoesOn(fighter) ? 1 + (float)match.Rules.PowerUps[Powerup.SPEED].Faster : 1);

    /// <summary>Whoever is back leaps once: with more leaps he would gather all that lies about.</summary>
    bool MayLeap(Fighter fighter)
    {
        if (!match.IsFighting || fighter.IsDead) return true;
        if ((match.Now - fighter.ReturnedAt).TotalSeconds >= kComesHome || mHome.GetValueOrDefault(fighter) == fighter.ReturnedAt) return false;
        mHome[fighter] = fighter.ReturnedAt;
        return true;
    }
}
