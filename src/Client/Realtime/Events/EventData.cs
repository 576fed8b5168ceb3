namespace Client;

/// <summary>What a gameplay event tells, by key.</summary>
public sealed class EventData : EventArgs
{
    public Dictionary<string, object?> Data = [];
}
