namespace Client;

/// <summary>The full state of the classic room has been received.</summary>
public sealed class FullStateRefreshEvent : CoreEvent
{
    public long CurrentServerTime;
}
