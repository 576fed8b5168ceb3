namespace Rules;

/// <summary>Greatest distances at which players can use things or reach others, in world units.</summary>
/// <param name="Use">Distance for tasks, repairs, screens and hiding places.</param>
/// <param name="Delay">Distance that the server adds for slow connections, at the usual walking speed.</param>
/// <param name="Item">Distance for items that lie on the ground.</param>
/// <param name="Pet">Distance at which a player's pet warns of a hunter; 0 if pets never warn.</param>
public sealed record ReachRules(float Use, float Delay, float Kill = 0, float Report = 0, float Vent = 0, float Emergency = 0, float Pet = 0,
    float Item = 0);
