using System.Numerics;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Shooter;

/// <summary>How far the fighters of a match can run, and when they may leap.</summary>
sealed class Strides(ShooterMatch match)
{
    /// <summary>Guns push back whoever fires them.</summary>
    const float kPushed = 1.25f;

    /// <summary>Seconds in which a program hears that its figure is back and puts it home.</summary>
    const double kComesHome = 5;

    readonly Footing mFooting = new(match.Room.World, match.Map);

    /// <summary>Since which return somebody has been put home.</summary>
    readonly Dictionary<Fighter, DateTimeOffset> mHome = [];

    public bool Allows(Fighter fighter, Vector2 from, Vector2 to, double heldBack)
    {
        if (fighter.IsOut) return true;
        // The room does not hear when somebody puts on the quick shoes from his pocket.
        double speed = fighter.Hero.Speed * (1 + match.Rules.PowerUps[Powerup.SPEED].Faster) * kPushed;
        if (mFooting.Allows(fighter, from, to, (float)speed, heldBack, passesWalls: true)) return true;
        if (!match.IsStart(fighter, to) || !MayLeap(fighter)) return false;
        mFooting.Forget(fighter);
        return true;
    }

    /// <summary>Whoever is back leaps once: with more leaps he would gather all that lies about.</summary>
    bool MayLeap(Fighter fighter)
    {
        if (!match.IsFighting || fighter.IsDead) return true;
        if ((match.Now - fighter.ReturnedAt).TotalSeconds >= kComesHome || mHome.GetValueOrDefault(fighter) == fighter.ReturnedAt) return false;
        mHome[fighter] = fighter.ReturnedAt;
        return true;
    }
}
