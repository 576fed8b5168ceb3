namespace QZ_MiniTasks.Fireplace;

/// <summary>Mini-game in which the player puts five logs on the fire, so that the light comes back. Fixes a sabotage.</summary>
public sealed class FPGameManager : QZMiniTaskBaseDetails
{
    const int kLogsNeeded = 5;
    const float kHintDelay = 5, kHintPulseTime = 1.5f, kFillTime = 0.5f;

    [Field] FPLogsManager LogsManager = null!;
    [Field] Skeleton mFirePlaceAnim = null!;
    [Field] Image mArrowIndicator = null!, mFillBar = null!;
    [Field] Node mFillBarHolder = null!;
    [Field] Sound mFireBurnClip = null!, mLogAddedClip = null!, mLogPickedClip = null!;
    /// <summary>Number of logs on the pile. The bar counts all of them, so it isn't full yet when the player has placed enough.</summary>
    [Field] int MaxLogs = 7;

    int mLogsPlacedInside;
    Tween? mHint;

    protected override void OnEnabled()
    {
        mLogsPlacedInside = 0;
        mFillBar.Fill = 0;
        LogsManager.Initialize(MaxLogs);
        mArrowIndicator.Alpha = 0;
        mArrowIndicator.Node.Active = true;
        mFillBarHolder.Scale = Vector2.One;
        mFirePlaceAnim.Play(track: 0, "stage1_start_loop", loop: true);
        QZ_SoundManager.Instance.PlayAudioClip(mFireBurnClip, shouldUseSecondAudioSource: true, shouldLoop: true);
        this.After(kHintDelay, ShowHintAnimation);
    }

    protected override void OnDisabled()
    {
        QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);
        mHint?.Stop();
        // The bar may still swing from the last log, and would report a win when the swing ends.
        Tween.StopAll(mFillBarHolder);
    }

    public void PlayPicked() => QZ_SoundManager.Instance.PlayAudioClip(mLogPickedClip);

    public void WoodenLogDropped()
    {
        mLogsPlacedInside++;
        // A copy, since the player may add another log while the bar still swings.
        var placed = mLogsPlacedInside;
        SetFirePlaceAnimation(placed);
        mFillBar.FillTo(placed / (float)MaxLogs, kFillTime);
        var punch = new Vector2(0.05f);
        Tween.Row(Punch(), Punch(), Punch()).OnEnd(() =>
        {
            if (placed == kLogsNeeded) Host.EndMiniTask(delay: 0);
        });

        Tween Punch() => mFillBarHolder.Punch(punch, kFillTime, swings: 1, elasticity: 0.2f);
    }

    /// <summary>Plays the sound of a new log. Lets the fire grow with each log, up to the last one that is needed.</summary>
    void SetFirePlaceAnimation(int stage)
    {
        QZ_SoundManager.Instance.PlayAudioClip(mLogAddedClip);
        if (stage > kLogsNeeded) return;
        mHint?.Stop();
        mArrowIndicator.Node.Active = false;
        mFirePlaceAnim.Play(track: 0, $"stage{stage}_fire_up", loop: false);
        mFirePlaceAnim.Queue(track: 0, $"stage{stage}_end_loop", loop: true);
    }

    void ShowHintAnimation()
    {
        if (mLogsPlacedInside == 0) mHint = mArrowIndicator.FadeTo(1, kHintPulseTime).Loop(times: -1, LoopKind.Back);
    }
}
