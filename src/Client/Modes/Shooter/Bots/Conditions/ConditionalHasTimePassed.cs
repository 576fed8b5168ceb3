/*
 * Only reads the shared time, and holds from exactly the given seconds on.
 */
using Client;

namespace Quorrels.AI;

public sealed class ConditionalHasTimePassed : Conditional
{
    public SharedVariable<float> sharedTimerPassed = new();
    public float seconds;

    protected override bool Holds => sharedTimerPassed.Value >= seconds;
}
