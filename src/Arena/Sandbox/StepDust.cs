using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Adds puffs of dust and the sound of steps to a running figure.</summary>
public sealed class StepDust : Component
{
    const float kStride = 1.15f;

    /// <summary>Distance in one frame up to which the figure counts as standing still.</summary>
    const float kStandstill = 0.01f;

    [Field] Particles? mDust;
    [Field] SoundSource? mSteps;

    Vector2 mLastPlace;
    float mDistance;

    protected override void OnEnabled() => mLastPlace = Node.WorldPosition;

    protected override void OnFrame()
    {
        var way = Vector2.Distance(Node.WorldPosition, mLastPlace);
        mLastPlace = Node.WorldPosition;
        PlaySteps(walks: way > kStandstill);
        // After a stop, the first puff comes sooner.
        mDistance = way < kStandstill ? kStride * 0.6f : mDistance + way;
        if (mDistance < kStride) return;
        mDistance = 0;
        mDust?.Play();
    }

    void PlaySteps(bool walks)
    {
        if (mSteps is null || mSteps.IsPlaying == walks) return;
        if (walks) mSteps.Play();
        else mSteps.Stop();
    }
}
