using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows a life that flies to the counter, or out of it.</summary>
public sealed class LivesMoving : PopUp
{
    const float kFlyDelay = 0.2f, kFlyTime = 0.4f, kBurstTime = 0.3f, kCloseDelay = 0.6f;

    [Field] Node mHeart = null!;
    [Field] Label mChange = null!;
    [Field] FadeGroup canvasGroup = null!;
    [Field] Node mHealthCollectParticle = null!;

    Vector2 Counter => PumbleWarHUDManager.Instance?.GetMyLiveAnimTransform()?.WorldPosition ?? mHeart.WorldPosition;

    /// <param name="isGained">True if the life flies to the counter; false if it flies out of it.</param>
    public static void Open(bool isGained) => UIManager.Instance.QueuePush(ScreenId.LivesMoving, new() { ["isLifeInc"] = isGained });

    public override void OnPush(Data data)
    {
        canvasGroup.Alpha = 0;
        mHealthCollectParticle.Active = false;
        PushFinished();
        InitializeUI(data);
    }

    public override void OnPop() => PopFinished();

    public void InitializeUI(Data data) => Run(data.Get<bool>("isLifeInc") ? PlayerEarningsTheLife() : PlayerConsumesTheLife());

    public void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(id, playAnimation: false);

    /// <summary>Shows a gained life, without a sound: the power-up has just played its own.</summary>
    IEnumerator PlayerEarningsTheLife() => Fly(mHeart.WorldPosition, Counter, "+1", sound: "");

    IEnumerator PlayerConsumesTheLife() => Fly(Counter, mHeart.WorldPosition, "-1", "Heart_Lost");

    IEnumerator Fly(Vector2 from, Vector2 to, string change, string sound)
    {
        QZ_SoundManager.Instance.PlayAudioClip(sound);
        mHeart.WorldPosition = from;
        mHeart.Scale = new(1.5f);
        mChange.Text = change;
        canvasGroup.Alpha = 1;
        yield return Wait.Seconds(kFlyDelay);
        mHeart.FlyTo(to.X, to.Y, kFlyTime);
        mHeart.ScaleTo(0.9f, 0.9f, kFlyTime);
        yield return Wait.Seconds(kFlyTime);
        mHealthCollectParticle.WorldPosition = to;
        mHealthCollectParticle.Active = true;
        mHeart.ScaleTo(2.5f, 2.5f, kBurstTime);
        canvasGroup.FadeTo(0, kBurstTime);
        yield return Wait.Seconds(kCloseDelay);
        ClosedButtonOnTap();
    }
}
