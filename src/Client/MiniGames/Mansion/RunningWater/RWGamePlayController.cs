using Client;

namespace QZ_MiniTasks.RunningWater;

/// <summary>Mini-game in which the player turns a tap until the water stands at a marked level.</summary>
public sealed class RWGamePlayController : QZMiniTaskBaseDetails
{
    const float kMinWaterLevel = 0.5f, kMaxWaterLevel = 0.9f;

    [Field] Node mRequiredWaterLevelIndicatior = null!;
    [Field] Image mRequiredWaterLevelIndicatiorImg = null!;
    [Field] Color mDefaultColor, mFaultyWaterLevelColor, mCorrectWaterLevelColor;
    [Field] Sound mWaterDropLetClip = null!;

    bool mIsWaterLevelHigher;

    /// <summary>Level that the water has to reach, as a share of the tank.</summary>
    public float RequiredWaterLevel { get; private set; }

    protected override void OnEnabled()
    {
        RequiredWaterLevel = kMinWaterLevel + App.Random.NextSingle() * (kMaxWaterLevel - kMinWaterLevel);
        var height = mRequiredWaterLevelIndicatior.Rect!.Size.Y;
        // Positions count from the centre of the tank.
        mRequiredWaterLevelIndicatiorImg.Node.Position = new(0, (RequiredWaterLevel - 0.5f) * height);
        mRequiredWaterLevelIndicatiorImg.Color = mDefaultColor;
        SetTapToDefaultState();
        mIsWaterLevelHigher = false;
    }

    protected override void OnDisabled() => SetTapToDefaultState();

    /// <summary>
    /// Colours the mark to show whether the water is too low, right or too high. The sound of dripping water starts when the level gets too high, and stops
    /// when it gets too low. Both levels must be rounded alike, since the water is right only if they are equal.
    /// </summary>
    public void ApplyColorToWater(float currentWaterLevel, float requiredWaterLevel)
    {
        var isHigher = currentWaterLevel > requiredWaterLevel;
        if (isHigher)
        {
            if (!mIsWaterLevelHigher) QZ_SoundManager.Instance.PlayAudioClip(mWaterDropLetClip, shouldUseSecondAudioSource: true, shouldLoop: true);
            mRequiredWaterLevelIndicatiorImg.Color = mFaultyWaterLevelColor;
        }
        else if (currentWaterLevel < requiredWaterLevel)
        {
            SetTapToDefaultState();
            mRequiredWaterLevelIndicatiorImg.Color = mDefaultColor;
        }
        else
        {
            mRequiredWaterLevelIndicatiorImg.Color = mCorrectWaterLevelColor;
        }
        mIsWaterLevelHigher = isHigher;
    }

    /// <summary>Stops the sound of dripping water.</summary>
    public void SetTapToDefaultState() => QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);

    public void Complete() => Host.EndMiniTask(delay: 0.5f);
}
