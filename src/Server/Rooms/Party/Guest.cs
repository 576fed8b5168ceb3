using System.Numerics;
using Protocol.Rooms;
using Protocol.Rooms.Acs;

namespace Server.Rooms.Party;

/// <summary>A player or bot in a party match.</summary>
/// <param name="squad">Index of the squad.</param>
/// <param name="member">Index of the player in the squad.</param>
/// <param name="side">Index of the side at which the player sits at their block of tiles in "Coin frenzy".</param>
public sealed class Guest(Occupant occupant, WalkLimit walker, int squad, int member, int side)
{
    public Occupant Occupant => occupant;
    public WalkLimit Walker => walker;
    public Actor Actor => occupant.Actor;
    public string Id => occupant.Id;
    public string SquadId => occupant.SquadId;
    public int Squad => squad;
    public int Member => member;
    public int Side => side;

    /// <summary>True for bots and disconnected players.</summary>
    public bool IsAbsent => occupant.Visitor is null;

    /// <summary>True from the moment when the player is hit until they may play again.</summary>
    public bool IsOut { get; set; }

    /// <summary>True once the round that the player sits out has begun.</summary>
    public bool IsSittingOut { get; set; }
    public int Score { get; set; }

    public Vector2 Place =>
        Actor.FindOne<Position>(Types.POSITION) is { } at ? new Vector2(Thousandths.ToUnits(at.x), Thousandths.ToUnits(at.y)) : default;
}
