using QZ_MiniTasks;

namespace Client;

/// <summary>The hero's train on the track of the upgrade path, with a figure that runs after it and never catches up.</summary>
public sealed class HeroTrain : Component
{
    const float kDriveTime = 0.6f, kBobHeight = 3, kBobTime = 0.18f, kRunnerDistance = 330, kRunnerSwing = 60, kRunnerSwingSpeed = 0.9f;

    [Field] ScrollList mTrack = null!;
    [Field] Image mDriver = null!;
    [Field] Node mBody = null!;
    [Field] Particles mSmoke = null!;

    /// <summary>The figure that runs after the train.</summary>
    [Field] Skeleton mLate = null!;

    /// <summary>The sun, which shines from behind a sign.</summary>
    [Field] Node mGlow = null!;

    float mPosition, mSunPosition;
    float? mTarget;

    protected override void OnFirstFrame()
    {
        mBody.MoveTo(x: null, mBody.Position.Y + kBobHeight, kBobTime).Loop(times: -1, LoopKind.Back);
        // The plain figure, in yellow.
        mLate.Wear("default", "base");
        mLate.Tone("base", Color.Parse("#FFD23F")!.Value);
        mLate.Tone("shadow", Color.Parse("#E0A12E")!.Value);
        mLate.Tone("highlight", Color.Parse("#FFF0A8")!.Value);
        mLate.Play(track: 0, "run", loop: true);
    }

    /// <summary>Moves the train and shows the hero as its driver. Both positions are in units from the start of the track.</summary>
    /// <param name="signPosition">Position of the sign behind which the sun stands.</param>
    public void GoTo(float position, float signPosition, IPlayerHero hero)
    {
        mSunPosition = signPosition;
        mDriver.Sprite = IconManager.Instance.GetIconSprite(hero.HeroAvatar?.SkinData?.Image ?? "")
            ?? IconManager.Instance.GetHeroIconSprite(hero.Configuration.HeroName, isProfile: true);
        if (mTarget is { } before && before < position)
        {
            QZ_SoundManager.Instance.PlayAudioClip("Whistle");
            mSmoke.Play();
            Tween.Value(this, before, position, kDriveTime, value => mPosition = value).With(Ease.InBack);
        }
        else
        {
            mPosition = position;
        }
        mTarget = position;
    }

    protected override void OnLateFrame()
    {
        float x = mPosition - mTrack.Offset;
        mGlow.Rect!.Position = mGlow.Rect.Position with { X = mSunPosition - mTrack.Offset };
        Rect.Position = Rect.Position with { X = x };
        // The runner comes closer, then falls back again.
        float swing = (float)Math.Sin(Clock.Now * kRunnerSwingSpeed) * kRunnerSwing;
        mLate.Rect.Position = mLate.Rect.Position with { X = -kRunnerDistance + swing };
    }
}
