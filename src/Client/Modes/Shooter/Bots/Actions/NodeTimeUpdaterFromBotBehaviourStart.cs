using Client;

namespace Quorrels.AI;

/// <summary>Counts the seconds since he began to think.</summary>
public sealed class NodeTimeUpdaterFromBotBehaviourStart : TreeTask
{
    public SharedVariable<float> sharedTimerPassed = new();

    float timerPassed;
    double mLastTick;

    public override void OnStart() => (timerPassed, mLastTick) = (0, Clock.Now);

    public override TreeStatus OnUpdate()
    {
        // a tree may rest for many frames between two ticks
        timerPassed += (float)(Clock.Now - mLastTick);
        (sharedTimerPassed.Value, mLastTick) = (timerPassed, Clock.Now);
        return TreeStatus.Running;
    }
}
