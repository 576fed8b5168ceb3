using System.Numerics;
using Protocol.Rooms;
using Protocol.Rooms.Acs;

namespace Server.Rooms.Party;

/// <summary>A player or bot in a party match.</summary>
/// <param name="squad">Index of the squad.</param>
/// <param name="member">Index of the player in the squad.</param>
/// <param name="side">Index of the player's seat around their block of tiles in "Coin frenzy", from 0 to 3.</param>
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

    /// <summary>True while the player sits out a whole round, after being hit in the round before.</summary>
    public bool IsSittingOut { get; set; }
    public int Score { get; set; }

    public Vector2 Place =>
        Actor.FindOne<Position>(Types.POSITION) is { } at ? new Vector2(Thousandths.ToUnits(at.x), Thousandths.ToUnits(at.y)) : default;
}
