namespace Client;

/// <summary>Data of a gameplay event, by key.</summary>
public sealed class EventData : EventArgs
{
    public Dictionary<string, object?> Data = [];
}
