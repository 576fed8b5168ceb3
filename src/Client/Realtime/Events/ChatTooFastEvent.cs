namespace Client;

/// <summary>The player has said too much in a short time, and nobody has heard this line.</summary>
public sealed class ChatTooFastEvent : CoreEvent
{
    public string Message = "";
}
