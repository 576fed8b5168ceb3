using System.Numerics;
using Protocol.Rooms;
using Protocol.Rooms.Acs;

namespace Server.Rooms.Party;

/// <summary>Somebody who plays in a party.</summary>
/// <param name="squad">Which of the squads, from 0.</param>
/// <param name="member">Which of its members, from 0.</param>
/// <param name="slot">Likewise, but two sit opposite each other: they are the first and the last of four.</param>
public sealed class Guest(Occupant occupant, Walker walker, int squad, int member, int slot)
{
    public Occupant Occupant => occupant;
    public Walker Walker => walker;
    public Actor Actor => occupant.Actor;
    public string Id => occupant.Id;
    public string SquadId => occupant.SquadId;
    public int Squad => squad;
    public int Member => member;
    public int Slot => slot;

    /// <summary>A bot, or somebody who is cut off.</summary>
    public bool IsAbsent => occupant.Visitor is null;

    /// <summary>Hit: he sits out a round, and is back for the one after it.</summary>
    public bool IsOut { get; set; }

    /// <summary>He is out, and a whole round is played without him.</summary>
    public bool IsSittingOut { get; set; }
    public int Score { get; set; }

    public Vector2 Place =>
        Actor.FindOne<Position>(Types.POSITION) is { } at ? new Vector2(Thousandths.ToUnits(at.x), Thousandths.ToUnits(at.y)) : default;
}
