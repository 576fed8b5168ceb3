using Protocol.Rooms;

namespace Client;

/// <summary>The current turn of a team has changed.</summary>
public sealed class TeamUpdatedEvent : CoreEvent
{
    public string TeamId = "";
    public TurnData? CurrentTurnData;
}
