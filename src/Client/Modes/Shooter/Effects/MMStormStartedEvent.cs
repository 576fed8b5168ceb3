namespace Client;

/// <summary>A wave of the storm sets out for its circle.</summary>
public readonly record struct MMStormStartedEvent(int Number, Vector2 EndingCenter, double SafeZoneRadius)
{
    public static void Trigger(int number, Vector2 endingCenter, double safeZoneRadius) =>
        Bus<MMStormStartedEvent>.Raise(new(number, endingCenter, safeZoneRadius));
}
