using Client;

namespace Quorrels.AI;

/// <summary>Has a timer counted so far?</summary>
public sealed class ConditionalHasTimePassed : Conditional
{
    public SharedVariable<float> sharedTimerPassed = new();
    public float seconds;

    protected override bool Holds => sharedTimerPassed.Value >= seconds;
}
