namespace Protocol.Rooms;

/// <summary>A player shows an animation, such as an emote.</summary>
public sealed class RelayDataArgs : EventArgs
{
    public required KeyValues data;
}
