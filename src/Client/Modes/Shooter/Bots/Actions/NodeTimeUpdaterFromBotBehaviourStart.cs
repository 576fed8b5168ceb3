using Client;

namespace Quorrels.AI;

/// <summary>Counts the seconds since he began to think.</summary>
public sealed class NodeTimeUpdaterFromBotBehaviourStart : TreeTask
{
    public SharedVariable<float> sharedTimerPassed = new();

    float mBegan;

    public override void OnStart() => mBegan = Clock.Now;

    public override TreeStatus OnUpdate()
    {
        sharedTimerPassed.Value = Clock.Now - mBegan;
        return TreeStatus.Running;
    }
}
