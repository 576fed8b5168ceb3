using Protocol.Rooms;

namespace Client;

/// <summary>A team's turn has changed.</summary>
public sealed class TeamUpdatedEvent : CoreEvent
{
    public string TeamId = "";
    public TurnData? CurrentTurnData;
}
