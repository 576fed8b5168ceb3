using Client;

namespace QZ_MiniTasks.RunningWater;

/// <summary>Adjust the tap: the water must rest at the duck's line.</summary>
public sealed class RWGamePlayController : QZMiniTaskBaseDetails
{
    const float kLowest = 0.5f, kHighest = 0.9f;

    [Field] Node mRequiredWaterLevelIndicatior = null!;
    [Field] Image mRequiredWaterLevelIndicatiorImg = null!;
    [Field] Color mDefaultColor, mFaultyWaterLevelColor, mCorrectWaterLevelColor;
    [Field] Sound mWaterDropLetClip = null!;

    bool mIsWaterLevelHigher;

    /// <summary>0 to 1 of the tank.</summary>
    public float RequiredWaterLevel { get; private set; }

    protected override void OnEnabled()
    {
        RequiredWaterLevel = kLowest + App.Random.NextSingle() * (kHighest - kLowest);
        var height = mRequiredWaterLevelIndicatior.Rect!.Size.Y;
        mRequiredWaterLevelIndicatiorImg.Node.Position = new(0, (RequiredWaterLevel - 0.5f) * height);
        mRequiredWaterLevelIndicatiorImg.Color = mDefaultColor;
        SetTapToDefaultState();
        mIsWaterLevelHigher = false;
    }

    protected override void OnDisabled() => SetTapToDefaultState();

    public void ApplyColorToWater(float currentWaterLevel, float requiredWaterLevel)
    {
        var isHigher = currentWaterLevel > requiredWaterLevel;
        if (isHigher && !mIsWaterLevelHigher) QZ_SoundManager.Instance.PlayAudioClip(mWaterDropLetClip, true, true);
        else if (currentWaterLevel < requiredWaterLevel) SetTapToDefaultState();
        mRequiredWaterLevelIndicatiorImg.Color =
            isHigher ? mFaultyWaterLevelColor : currentWaterLevel < requiredWaterLevel ? mDefaultColor : mCorrectWaterLevelColor;
        mIsWaterLevelHigher = isHigher;
    }

    public void SetTapToDefaultState() => QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);

    public void Complete() => Host.EndMiniTask(0.5f);
}
