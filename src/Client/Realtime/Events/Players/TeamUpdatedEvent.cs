using Protocol.Rooms;

namespace Client;

/// <summary>The current turn in a duel of marbles has changed.</summary>
public sealed class TeamUpdatedEvent : CoreEvent
{
    public string TeamId = "";
    public TurnData? CurrentTurnData;
}
