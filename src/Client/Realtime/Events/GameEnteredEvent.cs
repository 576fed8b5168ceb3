namespace Client;

/// <summary>The player has entered a classic room.</summary>
public sealed class GameEnteredEvent : CoreEvent
{
    public string RoomName = "";
    public bool AsClan;
}
