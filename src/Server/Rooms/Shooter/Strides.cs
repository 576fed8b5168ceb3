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

    public bool Allows(Fighter fighter, Vector2 from, Vector2 to, double heldBack)
    {
        if (fighter.IsOut) return true;
        bool isComing = !match.IsFighting || fighter.IsDead || (match.Now - fighter.ReturnedAt).TotalSeconds < kComesHome;
        if (isComing && match.IsStart(fighter, to))
        {
            mFooting.Forget(fighter);
            return true;
        }
        // The room does not hear when somebody puts on the quick shoes from his pocket.
        double speed = fighter.Hero.Speed * (1 + match.Rules.PowerUps[Powerup.SPEED].Faster) * kPushed;
        return mFooting.Allows(fighter, from, to, (float)speed, heldBack, passesWalls: true);
    }
}
