namespace Client;

/// <summary>Notifies listeners when the wait for a crate is over.</summary>
public static class BattleCaseSlotEvents
{
    public static Action<IBattleCaseSlot>? OnBattleCaseSlotReady;
}
