namespace QZ_MiniTasks.Sprinkler;

/// <summary>Lets water run while the player holds down a finger: into the can, or out of it onto the plant.</summary>
public sealed class SP_LiquidContainer : Component
{
    /// <summary>Share of the gauge that fills or empties in <see cref="FillSpeed"/> seconds.</summary>
    const float kFilledShare = 0.6f;
    const float kReviveTime = 2;
    const string PlantDeadAnim = "plant_low", PlantAliveAnim = "plant_grow";

    [Field] SP_GameManager mGame = null!;
    [Field] Image FillBarSprite = null!;
    [Field] Skeleton mSource = null!;

    /// <summary>The plant to water; null if the player fills the can instead.</summary>
    [Field] Skeleton? PlantAnim;
    [Field] Sound mRunningWaterClip = null!;
    [Field] string mIdle = "", mStart = "", mLoop = "", mEnd = "";

    /// <summary>Seconds in which <see cref="kFilledShare"/> of the gauge fills or empties, so a greater value is slower.</summary>
    [Field] float FillSpeed = 5;

    bool pressed, mIsTaskComplete;

    /// <summary>True if the player fills the can, false if they water the plant with it.</summary>
    bool IsFillingCan => PlantAnim is null;

    public void Initialize()
    {
        pressed = mIsTaskComplete = false;
        FillBarSprite.Fill = IsFillingCan ? 0 : 1;
        mSource.Play(track: 0, mIdle, loop: true);
        PlantAnim?.Play(track: 0, PlantDeadAnim, loop: true);
    }

    protected override void OnDisabled() => Release();

    protected override void OnPointerDown(Pointer p)
    {
        if (mIsTaskComplete) return;
        pressed = true;
        QZ_SoundManager.Instance.PlayAudioClip(mRunningWaterClip, shouldUseSecondAudioSource: false, shouldLoop: true);
        mSource.Play(track: 0, mStart, loop: false);
        mSource.Queue(track: 0, mLoop, loop: true);
    }

    protected override void OnPointerUp(Pointer p) => Release();

    protected override void OnFrame()
    {
        if (pressed) FillUpContainer();
    }

    void FillUpContainer()
    {
        float sharePerSecond = kFilledShare / FillSpeed;
        float step = sharePerSecond * Clock.Delta;
        FillBarSprite.Fill += IsFillingCan ? step : -step;
        float goal = IsFillingCan ? 1 : 0;
        // Fill is clamped between 0 and 1, so it reaches the goal exactly.
        if (FillBarSprite.Fill != goal) return;
        Release();
        mIsTaskComplete = true;
        PlantAnim?.Play(track: 0, PlantAliveAnim, loop: false);
        mGame.Complete(animationTime: IsFillingCan ? 0 : kReviveTime);
    }

    void Release()
    {
        if (!pressed) return;
        pressed = false;
        QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eAudioSource_1);
        mSource.Play(track: 0, mEnd, loop: false);
        mSource.Queue(track: 0, mIdle, loop: true);
    }
}
