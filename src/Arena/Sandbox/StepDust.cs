using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Puffs of dust and the sound of steps behind who runs.</summary>
public sealed class StepDust : Component
{
    const float kStride = 1.15f;

    [Field] Particles? mDust;
    [Field] SoundSource? mSteps;

    Vector2 mLast;
    float mWay;

    protected override void OnEnabled() => mLast = Node.WorldPosition;

    protected override void OnFrame()
    {
        var way = Vector2.Distance(Node.WorldPosition, mLast);
        mLast = Node.WorldPosition;
        Walk(way > 0.01f);
        mWay = way < 0.01f ? kStride * 0.6f : mWay + way;
        if (mWay < kStride) return;
        mWay = 0;
        mDust?.Play();
    }

    void Walk(bool walks)
    {
        if (mSteps is null || mSteps.IsPlaying == walks) return;
        if (walks) mSteps.Play();
        else mSteps.Stop();
    }
}
