using Client;

namespace Quorrels.AI;

/// <summary>Waits to see whether he is hit so many times within so many seconds.</summary>
public sealed class ConditionalHitCheckForSeconds : TreeTask
{
    public SharedCharacterHealth characterHealth = new();
    public int hits;
    public float seconds;

    int mCounted;
    double mUntil;

    public override void OnStart()
    {
        (mCounted, mUntil) = (0, Clock.Now + seconds);
        characterHealth.Value.Hit += Count;
    }

    public override TreeStatus OnUpdate() => mCounted >= hits ? TreeStatus.Success : Clock.Now > mUntil ? TreeStatus.Failure : TreeStatus.Running;

    public override void OnEnd() => characterHealth.Value.Hit -= Count;

    void Count() => mCounted++;
}
