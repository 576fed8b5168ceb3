using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;
using Server.Rooms.Classic;

namespace Server.Rooms.Party;

/// <summary>One of the games of a party: its stages, who is out, and how its bots play.</summary>
abstract class PartyGame(PartyMatch party, string arena)
{
    public const int kIdle = (int)PlayerState.Idle, kWalks = (int)PlayerState.Walk;
    const float kAtSpot = 1.2f;

    protected PartyMatch Party => party;
    protected Random Chance => party.Room.World.Chance;
    protected MapLayout Map { get; } = MapLayout.Load(Path.Combine(party.Room.World.Content.Folder, "maps"), arena);
    protected Footing Footing => field ??= new Footing(Map);
    protected IEnumerable<Guest> Living => party.Guests.Where(g => !g.IsOut);

    /// <summary>Also the id of its status, of its points and of the timer of its stages.</summary>
    public abstract string Id { get; }

    /// <summary>Between the instructions and the first stage.</summary>
    public abstract double Ready { get; }
    protected abstract IReadOnlyDictionary<string, double> Stages { get; }
    public string Stage { get; private set; } = "";

    /// <summary>Everybody is back and stands at his start; programs ask for all this while the game is announced.</summary>
    public abstract void Prepare();

    public abstract void Begin();

    public virtual void Step(float seconds)
    {
    }

    public virtual void Receive(Guest guest, string type, KeyValues data)
    {
    }

    /// <returns>Where he is who says that he has gone there.</returns>
    public virtual Vector2 Follow(Guest guest, Vector2 from, Vector2 to) => from;

    public virtual void Left(Guest guest)
    {
    }

    /// <summary>Takes its components out of the room.</summary>
    public virtual void CleanUp()
    {
        party.Room.State.Drop(party.Room.Game, Types.STATUS, Id);
        party.Room.State.Drop(party.Room.Game, Types.TIMER, Id);
    }

    protected virtual double LengthOf(string stage) => Stages[stage];

    /// <summary>All people are out and wait for the next round: this one is short.</summary>
    protected bool IsAmongBots => Living.All(g => g.Occupant.IsBot) && Party.Guests.Any(g => !g.Occupant.IsBot);

    /// <param name="ends">When it does not last as long as programs are told.</param>
    protected void Enter(string stage, string next, Action then, double? ends = null)
    {
        Stage = stage;
        party.Room.StartTimer(party.Room.Game, Id, LengthOf(stage));
        party.SetStatus(Id, stage, next, Id);
        party.MoveOnAfter(ends ?? LengthOf(stage), then);
    }

    protected double Between(double[] range) => Chance.Between(range);

    protected void PutAt(Guest guest, Vector2 place, int pose)
    {
        guest.Walker.WasPut();
        party.Room.MoveTo(guest.Occupant, new Position
        {
            x = Thousandths.From(place.X),
            y = Thousandths.From(place.Y),
            animationState = pose,
            directionState = (int)(place.X > 0 ? Direction.LEFT : Direction.RIGHT),
        });
    }

    /// <summary>Where he stands when the game begins, or beside it when he is out.</summary>
    protected Vector2 SpotOf(Guest guest, string group)
    {
        Vector2[] spots = SpotsOf(guest, group);
        return spots[guest.Member % spots.Length];
    }

    Vector2[] SpotsOf(Guest guest, string group) => Map.Spawns[$"{group}{guest.Squad + 1}"];

    /// <summary>
    /// Who is out is carried to his side, and may walk about there. Any spot of his squad will do: a program that came after others had left
    /// counts its members anew.
    /// </summary>
    protected Vector2 FollowAside(Guest guest, Vector2 from, Vector2 to)
    {
        if (!SpotsOf(guest, "EliminatePosTeam").Any(spot => Vector2.Distance(to, spot) <= kAtSpot)) return Walk(guest, from, to);
        guest.Walker.WasPut();
        return to;
    }

    protected Vector2 Walk(Guest guest, Vector2 from, Vector2 to) => Footing.Follow(guest.Walker, from, to, party.Rules.Walk.Speed, passesWalls: false);

    /// <summary>Nobody sits out more than a round, and the last one is played by all; so it is when too few would be left to play.</summary>
    protected void TakeBack(bool isLast, int fewest)
    {
        bool takesAll = isLast || Party.Guests.Count(g => !g.IsOut || g.IsSittingOut) < fewest;
        foreach (Guest guest in Party.Guests.Where(g => g.IsOut))
        {
            if (takesAll || guest.IsSittingOut) Party.TakeBack(guest);
            else guest.IsSittingOut = true;
        }
    }

    /// <summary>Tells who is hit; his own program brings him to the side, and this does it for those who have none.</summary>
    protected void PutOut(Guest guest)
    {
        guest.IsOut = true;
        party.Room.State.Set(guest.Actor, Types.ELIMINATED, new EliminatedComp { Eliminated = true });
        party.Feel(guest, isGlad: false);
    }
}
