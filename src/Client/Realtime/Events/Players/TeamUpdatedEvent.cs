using Protocol.Rooms;

namespace Client;

/// <summary>In a duel of marbles, a turn has begun, a marble was thrown, or a player has won.</summary>
public sealed class TeamUpdatedEvent : CoreEvent
{
    public string TeamId = "";
    public TurnData? CurrentTurnData;
}
