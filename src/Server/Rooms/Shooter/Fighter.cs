using System.Numerics;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>A player or bot in a shooter match, as the room knows him.</summary>
public sealed class Fighter(Occupant occupant, RoomWorld world)
{
    public Occupant Occupant { get; } = occupant;
    public Actor Actor => Occupant.Actor;
    public string Id { get; } = occupant.Id;
    public string SquadId => Occupant.SquadId;
    public HeroNumbers Hero { get; set; } = occupant.Hero;

    /// <summary>Chosen while he is out; taken at the next return.</summary>
    public HeroNumbers? NextHero { get; set; }

    /// <summary>Where he begins, and begins again.</summary>
    public Vector2 Start { get; init; }
    public DateTimeOffset ReturnedAt { get; set; }

    public int Health { get; set; }
    public int MaxHealth { get; set; }
    public int Lives { get; set; }
    public bool IsDead { get; set; }
    public bool IsDown { get; set; }

    /// <summary>Out of lives, or gone.</summary>
    public bool IsOut { get; set; }
    public DateTimeOffset DiedAt { get; set; }
    public DateTimeOffset HurtAt { get; set; }
    public DateTimeOffset InvincibleUntil { get; set; }
    public bool LastHitWasSuper { get; set; }
    public Schedule.Entry? Returns { get; set; }

    public float Power { get; set; }
    public int SuperAmmo { get; set; }

    /// <summary>Bullets of the super weapon that have yet to leave their fire or tornado.</summary>
    public int SuperLandings { get; set; }
    public Shots Shots { get; } = new(world.Line);
    public Walker Walker { get; } = new(world);

    public bool IsHidden { get; set; }
    public DateTimeOffset HiddenSince { get; set; }
    public bool IsVulnerable { get; set; }
    public double HealsPerSecond { get; set; }

    /// <summary>What his hearts have yet to give.</summary>
    public double HealingLeft { get; set; }

    /// <summary>Health gained in fractions, until it makes a whole point.</summary>
    public double HealthOwed { get; set; }

    public PowerUpHold PowerUp { get; } = new();
    public Tally Tally { get; } = new();

    /// <summary>When each opponent last hurt him.</summary>
    public Dictionary<Fighter, DateTimeOffset> HurtBy { get; } = [];

    /// <summary>Knock-outs by each opponent since he last hit back.</summary>
    public Dictionary<Fighter, int> BeatenBy { get; } = [];

    /// <summary>Where he stands, in world units.</summary>
    public Vector2 Position
    {
        get
        {
            var at = Actor.FindOne<PWPlayerPosition>(Types.CAPTURE_THE_FLAG_PLAYER_POSITION);
            return at is null ? default : new Vector2(Thousandths.ToUnits(at.x), Thousandths.ToUnits(at.y));
        }
    }

    public bool CanAct => !IsDead && !IsDown && !IsOut;

    /// <summary>He has a super weapon, and it is neither in his hand nor full.</summary>
    public bool CanCharge => Hero.HasSuperWeapon && SuperAmmo <= 0 && Power < Hero.Gun.RequiredPower;
}
