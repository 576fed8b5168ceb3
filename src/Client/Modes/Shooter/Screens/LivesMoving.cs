using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>A life flies to the counter, or out of it.</summary>
public sealed class LivesMoving : PopUp
{
    const float kFlies = 0.4f;

    [Field] Node mHeart = null!;
    [Field] FadeGroup canvasGroup = null!;
    [Field] Particles? mHealthCollectParticle;

    public override void OnPush(Data data)
    {
        PushFinished();
        Run(Fly(data.TryGet<bool>("isLifeInc", out bool earned) && earned));
    }

    public override void OnPop() => PopFinished();

    IEnumerator Fly(bool earned)
    {
        QZ_SoundManager.Instance.PlayAudioClip(earned ? "Power_Life" : "Heart_Lost");
        var counter = PumbleWarHUDManager.Instance?.GetMyLiveAnimTransform()?.WorldPosition ?? mHeart.WorldPosition;
        var middle = mHeart.WorldPosition;
        var (from, to) = earned ? (middle, counter) : (counter, middle);
        mHeart.WorldPosition = from;
        mHeart.Scale = new(1.5f, 1.5f);
        yield return Wait.Seconds(0.2f);
        mHeart.FlyTo(to.X, to.Y, kFlies);
        mHeart.ScaleTo(0.9f, 0.9f, kFlies);
        yield return Wait.Seconds(kFlies);
        if (mHealthCollectParticle.IsAlive()) mHealthCollectParticle.Play();
        mHeart.ScaleTo(2.5f, 2.5f, 0.3f);
        canvasGroup.FadeTo(0, 0.3f);
        yield return Wait.Seconds(0.6f);
        UIManager.Instance.CloseScreen(id, false);
    }
}
