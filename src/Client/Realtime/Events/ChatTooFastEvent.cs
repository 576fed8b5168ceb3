namespace Client;

/// <summary>A chat message was dropped, because the player had sent too many in a short time.</summary>
public sealed class ChatTooFastEvent : CoreEvent
{
    public string Message = "";
}
