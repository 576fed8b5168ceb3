using Client;

namespace Quorrels.AI;

/// <summary>Counts the seconds since the behaviour tree began.</summary>
public sealed class NodeTimeUpdaterFromBotBehaviourStart : TreeTask
{
    public SharedVariable<float> sharedTimerPassed = new();

    float timerPassed;
    double mLastTick;

    public override void OnStart()
    {
        timerPassed = 0;
        mLastTick = Clock.Now;
    }

    public override TreeStatus OnUpdate()
    {
        // The tree doesn't run in every frame, so the time since its last run counts.
        timerPassed += (float)(Clock.Now - mLastTick);
        sharedTimerPassed.Value = timerPassed;
        mLastTick = Clock.Now;
        return TreeStatus.Running;
    }
}
