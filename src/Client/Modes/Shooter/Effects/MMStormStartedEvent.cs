namespace Client;

/// <summary>Raised when a wave of the storm begins to move.</summary>
public readonly record struct MMStormStartedEvent(int Number, Vector2 EndingCenter, double SafeZoneRadius)
{
    public static void Trigger(int number, Vector2 endingCenter, double safeZoneRadius) =>
        Bus<MMStormStartedEvent>.Raise(new(number, endingCenter, safeZoneRadius));
}
