using Engine;

namespace Arena;

/// <summary>Puffs of dust and the sound of steps behind who runs.</summary>
public sealed class StepDust : Component
{
    const float kStride = 1.15f;

    [Field] Particles? mDust;
    [Field] SoundSource? mSteps;

    Walking? mWalking;
    float mWay;

    protected override void OnFirstFrame() => mWalking = Node.GetAbove<Character>()?.FindAbility<Walking>();

    protected override void OnFrame()
    {
        if (mWalking is null) return;
        var speed = mWalking.Velocity.Length();
        mWay = speed < 1 ? kStride * 0.6f : mWay + speed * Clock.Delta;
        if (mWay < kStride) return;
        mWay -= kStride;
        mDust?.Play();
        mSteps?.Play();
    }
}
