namespace Client;

/// <summary>The whole classic room was read anew.</summary>
public sealed class FullStateRefreshEvent : CoreEvent
{
    public long CurrentServerTime;
}
