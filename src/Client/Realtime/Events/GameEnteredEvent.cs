namespace Client;

/// <summary>The player is in a classic room now.</summary>
public sealed class GameEnteredEvent : CoreEvent
{
    public string RoomName = "";
    public bool AsClan;
}
