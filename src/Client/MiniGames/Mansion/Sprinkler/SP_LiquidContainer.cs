namespace QZ_MiniTasks.Sprinkler;

/// <summary>Runs as long as the finger is down: into the can, or out of it onto the plant.</summary>
public sealed class SP_LiquidContainer : Component
{
    /// <summary>Of the gauge in a second, at a speed of 1.</summary>
    const float kStep = 0.6f;
    const float kRevives = 2;
    const string PlantDeadAnim = "plant_low", PlantAliveAnim = "plant_grow";

    [Field] SP_GameManager mGame = null!;
    [Field] Image FillBarSprite = null!;
    [Field] Skeleton mSource = null!;

    /// <summary>Only where something is watered.</summary>
    [Field] Skeleton? PlantAnim;
    [Field] Sound mRunningWaterClip = null!;
    [Field] string mIdle = "", mStart = "", mLoop = "", mEnd = "";
    [Field] float FillSpeed = 5;

    bool pressed, mIsTaskComplete;

    public void Initialize()
    {
        pressed = mIsTaskComplete = false;
        FillBarSprite.Fill = PlantAnim is null ? 0 : 1;
        mSource.Play(0, mIdle, true);
        PlantAnim?.Play(0, PlantDeadAnim, true);
    }

    protected override void OnDisabled() => Release();

    protected override void OnPointerDown(Pointer p)
    {
        if (mIsTaskComplete) return;
        pressed = true;
        QZ_SoundManager.Instance.PlayAudioClip(mRunningWaterClip, false, true);
        mSource.Play(0, mStart, false);
        mSource.Queue(0, mLoop, true);
    }

    protected override void OnPointerUp(Pointer p) => Release();

    protected override void OnFrame()
    {
        if (pressed) FillUpContainer();
    }

    void FillUpContainer()
    {
        var step = kStep / FillSpeed * Clock.Delta;
        FillBarSprite.Fill += PlantAnim is null ? step : -step;
        if (FillBarSprite.Fill != (PlantAnim is null ? 1 : 0)) return;
        Release();
        mIsTaskComplete = true;
        PlantAnim?.Play(0, PlantAliveAnim, false);
        mGame.Complete(PlantAnim is null ? 0 : kRevives);
    }

    void Release()
    {
        if (!pressed) return;
        pressed = false;
        QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eAudioSource_1);
        mSource.Play(0, mEnd, false);
        mSource.Queue(0, mIdle, true);
    }
}
