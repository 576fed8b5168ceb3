namespace Protocol.Rooms;

/// <summary>The room has refused a request of the host. There are no details.</summary>
public sealed class ErrorDataArgs : EventArgs
{
    public KeyValues? data;
}
