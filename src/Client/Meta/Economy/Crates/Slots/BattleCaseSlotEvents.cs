namespace Client;

/// <summary>Tells when the wait for a crate is over.</summary>
public static class BattleCaseSlotEvents
{
    public static Action<IBattleCaseSlot>? OnBattleCaseSlotReady;
}
