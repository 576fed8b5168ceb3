namespace Protocol.Rooms;

/// <summary>An animation that another player relays.</summary>
public sealed class RelayDataArgs : EventArgs
{
    public required KeyValues data;
}
