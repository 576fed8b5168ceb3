using QZ_MiniTasks;

namespace Client;

/// <summary>The hero's own train; somebody runs after it and never gets there.</summary>
public sealed class HeroTrain : Component
{
    const float kDriveTime = 0.6f, kBob = 3, kBobTime = 0.18f, kBehind = 330, kHurry = 60;

    [Field] ScrollList mTrack = null!;
    [Field] Image mDriver = null!;
    [Field] Node mBody = null!;
    [Field] Particles mSmoke = null!;
    [Field] Skeleton mLate = null!;
    [Field] Node mGlow = null!;
    float mPlace, mSign;
    float? mGoal;

    protected override void OnFirstFrame()
    {
        mBody.MoveTo(null, mBody.Position.Y + kBob, kBobTime).Loop(-1, LoopKind.Back);
        mLate.Wear("default", "base");
        mLate.Tone("base", Color.Parse("#FFD23F")!.Value);
        mLate.Tone("shadow", Color.Parse("#E0A12E")!.Value);
        mLate.Tone("highlight", Color.Parse("#FFF0A8")!.Value);
        mLate.Play(0, "run", true);
    }

    /// <summary>Both along the track, in units from its beginning.</summary>
    /// <param name="sign">The sign of the step that is to be taken next: the sun stands behind it.</param>
    public void GoTo(float place, float sign, IPlayerHero hero)
    {
        mSign = sign;
        mDriver.Sprite = IconManager.Instance.GetIconSprite(hero.HeroAvatar?.SkinData?.Image ?? "")
            ?? IconManager.Instance.GetHeroIconSprite(hero.Configuration.HeroName, true);
        if (mGoal is { } before && before < place)
        {
            QZ_SoundManager.Instance.PlayAudioClip("Whistle");
            mSmoke.Play();
            Tween.Value(this, before, place, kDriveTime, value => mPlace = value).With(Ease.InBack);
        }
        else
        {
            mPlace = place;
        }
        mGoal = place;
    }

    protected override void OnLateFrame()
    {
        float x = mPlace - mTrack.Offset;
        mGlow.Rect!.Position = mGlow.Rect.Position with { X = mSign - mTrack.Offset };
        Rect.Position = Rect.Position with { X = x };
        // he nearly has it, then it draws away again
        mLate.Rect.Position = mLate.Rect.Position with { X = -kBehind + (float)Math.Sin(Clock.Now * 0.9f) * kHurry };
    }
}
