namespace Rules;

/// <summary>How near one must be to what he reaches for.</summary>
/// <param name="Use">Tasks, repairs, screens and hiding places.</param>
/// <param name="Delay">What a slow line may add at the usual speed.</param>
/// <param name="Item">What lies about to be picked up.</param>
/// <param name="Pet">So far off a pet hears a hunter; 0 for not at all.</param>
public sealed record ReachRules(float Use, float Delay, float Kill = 0, float Report = 0, float Vent = 0, float Emergency = 0, float Pet = 0,
    float Item = 0);
