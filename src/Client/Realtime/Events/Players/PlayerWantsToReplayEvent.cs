namespace Client;

/// <summary>A player wants to play again in the same room.</summary>
public sealed class PlayerWantsToReplayEvent : CoreEvent
{
    public string Id = "";
}
