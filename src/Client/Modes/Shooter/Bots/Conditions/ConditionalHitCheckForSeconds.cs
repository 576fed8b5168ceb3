using Client;

namespace Quorrels.AI;

/// <summary>Waits until the character has been hit a number of times. Fails if that takes too long.</summary>
public sealed class ConditionalHitCheckForSeconds : TreeTask
{
    public SharedCharacterHealth characterHealth = new();
    public int hits;
    public float seconds;

    int mHits;
    double mEndsAt;

    public override void OnStart()
    {
        mHits = 0;
        mEndsAt = Clock.Now + seconds;
        characterHealth.Value.Hit += CountHit;
    }

    public override TreeStatus OnUpdate()
    {
        if (mHits >= hits) return TreeStatus.Success;
        return Clock.Now > mEndsAt ? TreeStatus.Failure : TreeStatus.Running;
    }

    public override void OnEnd() => characterHealth.Value.Hit -= CountHit;

    void CountHit() => mHits++;
}
