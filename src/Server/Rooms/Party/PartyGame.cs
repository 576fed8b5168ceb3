using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;
using Server.Rooms.Classic;

namespace Server.Rooms.Party;

/// <summary>Base class for the games of a party match. It manages the stages of the game and the players who are out.</summary>
abstract class PartyGame(PartyMatch party, string arena)
{
    public const int kIdle = (int)PlayerState.Idle, kWalks = (int)PlayerState.Walk;
    /// <summary>Name of the spots beside the arena where players who are out wait. The number of their squad is appended.</summary>
    protected const string kWaitingSpots = "EliminatePosTeam";

    /// <summary>Distance from a spot within which a reported position counts as that spot, in world units.</summary>
    const float kSpotTolerance = 1.2f;

    protected PartyMatch Party => party;
    protected Random Chance => party.Room.World.Chance;
    protected MapLayout Map { get; } = MapLayout.Load(Path.Combine(party.Room.World.Content.Folder, "maps"), arena);
    protected WalkCheck Footing => field ??= new WalkCheck(Map);
    protected IEnumerable<Guest> Living => party.Guests.Where(g => !g.IsOut);

    /// <summary>Id of the game, and also of its status, its points and the timer of its stages.</summary>
    public abstract string Id { get; }

    /// <summary>Seconds for which players get ready before the first stage.</summary>
    public abstract double Ready { get; }
    /// <summary>Seconds that each stage lasts, by its name.</summary>
    protected abstract IReadOnlyDictionary<string, double> Stages { get; }
    public string Stage { get; private set; } = "";

    /// <summary>Prepares what clients need while the game is announced, such as the players' starting places.</summary>
    public abstract void Prepare();

    public abstract void Begin();

    public virtual void Step(float seconds)
    {
    }

    public virtual void Receive(Guest guest, string type, KeyValues data)
    {
    }

    /// <returns>The position that the player has reached when their client reports the position `to`.</returns>
    public virtual Vector2 Follow(Guest guest, Vector2 from, Vector2 to) => from;

    /// <summary>Called when a player has left the match.</summary>
    public virtual void Left(Guest guest)
    {
    }

    /// <summary>Removes the game's components from the room's own actor. Those of other actors stay.</summary>
    public virtual void CleanUp()
    {
        party.Room.State.Drop(party.Room.Game, Types.STATUS, Id);
        party.Room.State.Drop(party.Room.Game, Types.TIMER, Id);
    }

    protected virtual double LengthOf(string stage) => Stages[stage];

    /// <summary>True if all players are out, so that only bots are left. The round is shorter then, since the players wait for the next one.</summary>
    protected bool IsAmongBots => Living.All(g => g.Occupant.IsBot) && Party.Guests.Any(g => !g.Occupant.IsBot);

    /// <summary>Begins a stage of the game, and runs the action when it is over.</summary>
    /// <param name="next">Name of the stage that usually follows. It is only sent to the clients.</param>
    /// <param name="ends">Seconds after which the stage really ends, if clients are told another length.</param>
    protected void Enter(string stage, string next, Action then, double? ends = null)
    {
        Stage = stage;
        party.Room.StartTimer(party.Room.Game, Id, LengthOf(stage));
        party.SetStatus(Id, stage, next, timer: Id);
        party.MoveOnAfter(ends ?? LengthOf(stage), then);
    }

    protected double Between(double[] range) => Chance.Between(range);

    protected void PutAt(Guest guest, Vector2 place, int pose)
    {
        guest.Walker.Restart();
        party.Room.MoveTo(guest.Occupant, new Position
        {
            x = Thousandths.From(place.X),
            y = Thousandths.From(place.Y),
            animationState = pose,
            // Figures look towards the middle of the arena.
            directionState = (int)(place.X > 0 ? Direction.LEFT : Direction.RIGHT),
        });
    }

    /// <summary>The player's spot in a group of spots, such as those at the start or those for players who are out.</summary>
    protected Vector2 SpotOf(Guest guest, string group)
    {
        Vector2[] spots = SpotsOf(guest, group);
        return spots[guest.Member % spots.Length];
    }

    Vector2[] SpotsOf(Guest guest, string group) => Map.Spawns[$"{group}{guest.Squad + 1}"];

    /// <summary>
    /// Returns the position that the room accepts for a player who is out. Their client moves them to a waiting spot of their squad, from where they may walk
    /// about. Any of these spots is accepted, since a client that rejoins after others have left may number the members differently.
    /// </summary>
    protected Vector2 FollowAside(Guest guest, Vector2 from, Vector2 to)
    {
        bool isAtSpot = SpotsOf(guest, kWaitingSpots).Any(spot => Vector2.Distance(to, spot) <= kSpotTolerance);
        if (!isAtSpot) return Walk(guest, from, to);
        guest.Walker.Restart();
        return to;
    }

    protected Vector2 Walk(Guest guest, Vector2 from, Vector2 to) => Footing.Follow(guest.Walker, from, to, party.Rules.Walk.Speed, passesWalls: false);

    /// <summary>Brings back the players who have sat out a round. Before the last round, or if too few would be left to play, all players return.</summary>
    protected void Readmit(bool isLast, int minPlayers)
    {
        int playersOfNextRound = Party.Guests.Count(g => !g.IsOut || g.IsSittingOut);
        bool takesAll = isLast || playersOfNextRound < minPlayers;
        foreach (Guest guest in Party.Guests.Where(g => g.IsOut))
        {
            if (takesAll || guest.IsSittingOut) Party.Readmit(guest);
            // Players who were hit in the round that has just ended sit out the next one.
            else guest.IsSittingOut = true;
        }
    }

    /// <summary>
    /// Marks a player as out, after they were hit. Their own client moves them to the side. For bots and disconnected players, the caller has to do that.
    /// </summary>
    protected void PutOut(Guest guest)
    {
        guest.IsOut = true;
        party.Room.State.Set(guest.Actor, Types.ELIMINATED, new EliminatedComp { Eliminated = true });
        party.Feel(guest, isGlad: false);
    }
}
