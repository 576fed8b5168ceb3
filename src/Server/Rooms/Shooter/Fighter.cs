using System.Numerics;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>A player or bot in a shooter match.</summary>
public sealed class Fighter(Occupant occupant, RoomWorld world)
{
    public Occupant Occupant { get; } = occupant;
    public Actor Actor => Occupant.Actor;
    public string Id { get; } = occupant.Id;
    public string SquadId => Occupant.SquadId;
    public HeroNumbers Hero { get; set; } = occupant.Hero;

    /// <summary>Hero that the player has chosen for the next respawn; null if they keep the present one.</summary>
    public HeroNumbers? NextHero { get; set; }

    /// <summary>The fighter's own spawn point.</summary>
    public Vector2 Start { get; init; }

    /// <summary>Time of the last respawn.</summary>
    public DateTimeOffset ReturnedAt { get; set; }

    public int Health { get; set; }
    public int MaxHealth { get; set; }
    public int Lives { get; set; }

    /// <summary>True from a knock-out until the respawn.</summary>
    public bool IsDead { get; set; }

    /// <summary>True while the fighter can't act, but can still be revived by their squad.</summary>
    public bool IsDown { get; set; }

    /// <summary>True if the fighter has no lives left or has left the match.</summary>
    public bool IsOut { get; set; }
    public DateTimeOffset DiedAt { get; set; }
    public DateTimeOffset HurtAt { get; set; }
    public DateTimeOffset InvincibleUntil { get; set; }

    /// <summary>True if the hit that last knocked this fighter out or down came from a super weapon.</summary>
    public bool LastHitWasSuper { get; set; }

    /// <summary>The scheduled end of the wait after a knock-out, when a fighter who has lives left respawns.</summary>
    public Schedule.Entry? Respawn { get; set; }

    /// <summary>Charge of the super weapon.</summary>
    public float Power { get; set; }

    /// <summary>Rounds left in the super weapon; 0 while it isn't in use.</summary>
    public int SuperAmmo { get; set; }

    /// <summary>Number of fired super-weapon bullets that may still start a fire or a tornado where they land.</summary>
    public int SuperLandings { get; set; }
    public Shots Shots { get; } = new(world.Line);
    public WalkLimit Walker { get; } = new(world);

    public bool IsHidden { get; set; }
    public DateTimeOffset HiddenSince { get; set; }

    /// <summary>True if the fighter is outside the safe zone of a team match.</summary>
    public bool IsVulnerable { get; set; }

    /// <summary>Health that the fighter gains each second from health power-ups.</summary>
    public double HealsPerSecond { get; set; }

    /// <summary>Health that the health power-ups in use have yet to give.</summary>
    public double HealingLeft { get; set; }

    /// <summary>Fractions of health points that have been gained but don't make a whole one yet.</summary>
    public double HealthOwed { get; set; }

    public PowerUpHold PowerUp { get; } = new();
    public Tally Tally { get; } = new();

    /// <summary>When each opponent last hurt this fighter. A knock-out clears the list.</summary>
    public Dictionary<Fighter, DateTimeOffset> HurtBy { get; } = [];

    /// <summary>How often each opponent has knocked this fighter out since the fighter last knocked out that opponent.</summary>
    public Dictionary<Fighter, int> BeatenBy { get; } = [];

    /// <summary>Position in world units.</summary>
    public Vector2 Position
    {
        get
        {
            var at = Actor.FindOne<PWPlayerPosition>(Types.CAPTURE_THE_FLAG_PLAYER_POSITION);
            return at is null ? default : new Vector2(Thousandths.ToUnits(at.x), Thousandths.ToUnits(at.y));
        }
    }

    public bool CanAct => !IsDead && !IsDown && !IsOut;

    /// <summary>True if the fighter has a super weapon that is neither in use nor fully charged.</summary>
    public bool CanCharge => Hero.HasSuperWeapon && SuperAmmo <= 0 && Power < Hero.Gun.RequiredPower;
}
