namespace Protocol.Rooms;

/// <summary>The room reports an error; it carries nothing.</summary>
public sealed class ErrorDataArgs : EventArgs
{
    public KeyValues? data;
}
